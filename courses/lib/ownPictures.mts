/** What the emoji set lacks, drawn as it draws: on a field of 32 × 32, in flat colours. */
export const OWN_PICTURES: Record<string, string> = {
  tablet: `<g transform="rotate(-18 16 16)"><path d="M3 14v6c0 5 5.8 9 13 9s13-4 13-9v-6z" fill="#b4acbc"/>
    <ellipse cx="16" cy="14" rx="13" ry="9.5" fill="#f4f4f4"/>
    <path d="m8.5 19 15-10" stroke="#b4acbc" stroke-width="1.8" stroke-linecap="round"/></g>`,

  'ointment-tube': `<g transform="rotate(42 16 16)"><path d="M8.5 1h15v3.5h-15z" fill="#9b9b9b"/>
    <path d="M8.5 4.5h15l-2.5 17H11z" fill="#f4f4f4"/><path d="m10.5 18 .5 3.5h10l.5-3.5z" fill="#00a6ed"/>
    <path transform="rotate(-42 16 11.5)" d="M14.5 7h3v3h3v3h-3v3h-3v-3h-3v-3h3z" fill="#00d26a"/><path d="M12 21.5h8l-1.5 3h-5z" fill="#0074ba"/>
    <path d="M16 26c-3 .5-3 3 0 3s4 2 1 3.5" fill="none" stroke="#fff478" stroke-width="3" stroke-linecap="round"/></g>`,

  'infusion-bag': `<path d="M16 5V2.5a1.5 1.5 0 0 1 3 0" fill="none" stroke="#9b9b9b" stroke-width="1.4"/>
    <path d="M11 4h10a3 3 0 0 1 3 3v10a5 5 0 0 1-5 5h-6a5 5 0 0 1-5-5V7a3 3 0 0 1 3-3z" fill="#f4f4f4"/>
    <path d="M9.5 9h13v8a3.5 3.5 0 0 1-3.5 3.5h-6A3.5 3.5 0 0 1 9.5 17z" fill="#83cbff"/>
    <path d="M12.5 11.5h7m-7 3h4.5" stroke="#fff" stroke-width="1.4" stroke-linecap="round"/>
    <path d="M14.5 22h3v4.5h-3z" fill="#83cbff"/>
    <path d="M16 26.5c0 5 8 4 8-1s5-4 5 0" fill="none" stroke="#00a6ed" stroke-width="1.2" stroke-linecap="round"/>`,
}
