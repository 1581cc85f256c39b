import { CardBack, type CardBackProps } from './CardBack'

export const CardBackMonolingual = (props: CardBackProps) => <CardBack {...props} />
