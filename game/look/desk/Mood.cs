/*
 * Holds the table of look presets as plain data, with no logic of its own. A row carries shading,
 * softness and saturation, a pair of tints and exposures for day and night, lamp and street
 * factors, and an optional list of daylight keys. The list of keys is null in the first row, so
 * whoever reads Keys must handle that. Rows are built once, on first use of the type, and shared
 * from then on; the arrays can be written to, so a change to an element would be seen by all
 * readers. Record equality compares Keys by reference, not by content.
 */
namespace Velmora.Look;

/// <summary>The values of one of <see cref="LookPreset"/>'s presets. The lamp and the street are those of the counter.</summary>
sealed record Mood(
    string Name, string ShortName, Vector4 Shade, float Soft, float Sat, Colour TintDay, Colour TintNight, float ExpDay, float ExpNight,
    float LampK, Colour LampTint, float StreetK, Daylight[]? Keys)
{
    /// <summary>
    /// The first row is the neutral one: zero Shade, ones elsewhere and no keys. The other seven
    /// have seven keys apiece, whose first numbers rise through the same steps, 7, 10, 13, 16,
    /// 18.5, 19.2 and 22; keep them rising when editing. The sharpest change lies in the short step
    /// from 18.5 to 19.2: in the second row the last value leaps from 0.35 to 0.85 there, then
    /// creeps to 0.9 at 22. Night tints of these seven have more red than blue, while by day the
    /// "C" row alone leans to blue, 0.985 against 1.03.
    /// </summary>
    public static readonly Mood[] All =
    [
        new("Gốc", "Gốc", Shade: new(0, 0, 0, 0), Soft: 1, Sat: 1,
            TintDay: new(1, 1, 1), TintNight: new(1, 1, 1), ExpDay: 1, ExpNight: 1,
            LampK: 1, LampTint: new(1, 1, 1), StreetK: 1, Keys: null),
        new("A · Nắng ấm", "A Nắng", Shade: new(0.36f, 0.25f, 0.17f, 1.12f), Soft: 1.9f, Sat: 1.04f,
            TintDay: new(1.05f, 1, 0.93f), TintNight: new(1.1f, 0.95f, 0.8f), ExpDay: 1.08f, ExpNight: 0.78f,
            LampK: 1.7f, LampTint: new(1, 0.93f, 0.82f), StreetK: 1.1f, Keys:
        [
            new(7, 0xFFE6C4, 2.5f, 0.35f, 0xF2E8DC, 0.4f, 0.05f),
            new(10, 0xFFF0D6, 2.75f, 0.62f, 0xF6EFE6, 0.44f, 0),
            new(13, 0xFFF5E6, 2.9f, 0.85f, 0xF8F3EC, 0.46f, 0),
            new(16, 0xFFDCAE, 2.7f, 0.6f, 0xF2E2CC, 0.42f, 0.02f),
            new(18.5f, 0xFFB87A, 2.3f, 0.4f, 0xD8BEA8, 0.32f, 0.35f),
            new(19.2f, 0xFFC890, 2.2f, 0.95f, 0x8C7C8C, 0.2f, 0.85f),
            new(22, 0xFFC488, 2.2f, 0.95f, 0x847488, 0.18f, 0.9f),
        ]),
        new("B · Pastel tươi", "B Pastel", Shade: new(0.36f, 0.27f, 0.25f, 1.1f), Soft: 2, Sat: 1.12f,
            TintDay: new(1.04f, 1, 0.97f), TintNight: new(1.08f, 0.95f, 0.86f), ExpDay: 1.05f, ExpNight: 0.82f,
            LampK: 1.7f, LampTint: new(1, 0.92f, 0.86f), StreetK: 1.1f, Keys:
        [
            new(7, 0xFFE2C8, 2.45f, 0.4f, 0xF4DCD8, 0.38f, 0.04f),
            new(10, 0xFFECD8, 2.7f, 0.65f, 0xF6E6E2, 0.4f, 0),
            new(13, 0xFFF2E4, 2.85f, 0.85f, 0xF8ECE8, 0.42f, 0),
            new(16, 0xFFDCB8, 2.65f, 0.62f, 0xF4DCD0, 0.4f, 0.02f),
            new(18.5f, 0xFFC0A0, 2.1f, 0.42f, 0xE0C4C4, 0.4f, 0.3f),
            new(19.2f, 0xFFD0A0, 2, 0.95f, 0x9C8CA0, 0.26f, 0.8f),
            new(22, 0xFFCC9C, 2, 0.95f, 0x94849C, 0.24f, 0.85f),
        ]),
        new("C · Trưa trong", "C Trưa", Shade: new(0.3f, 0.25f, 0.22f, 1.06f), Soft: 1.5f, Sat: 1,
            TintDay: new(0.985f, 1, 1.03f), TintNight: new(1.07f, 0.97f, 0.86f), ExpDay: 1.06f, ExpNight: 0.78f,
            LampK: 1.5f, LampTint: new(1, 0.96f, 0.9f), StreetK: 1.08f, Keys:
        [
            new(7, 0xFFF0DC, 2.5f, 0.4f, 0xF0ECEA, 0.4f, 0.04f),
            new(10, 0xFFF8EC, 2.8f, 0.66f, 0xF4F2F0, 0.43f, 0),
            new(13, 0xFFFCF6, 3, 0.88f, 0xF6F6F4, 0.45f, 0),
            new(16, 0xFFEAD0, 2.75f, 0.62f, 0xF2EADF, 0.42f, 0.02f),
            new(18.5f, 0xFFC898, 2.3f, 0.42f, 0xD6C6BC, 0.32f, 0.3f),
            new(19.2f, 0xFFD6A8, 2.2f, 0.95f, 0x8C8494, 0.2f, 0.85f),
            new(22, 0xFFD2A4, 2.2f, 0.95f, 0x847C90, 0.18f, 0.9f),
        ]),
        new("D · Mật ong", "D Mật ong", Shade: new(0.38f, 0.24f, 0.13f, 1.14f), Soft: 2.1f, Sat: 1.1f,
            TintDay: new(1.07f, 0.99f, 0.88f), TintNight: new(1.12f, 0.94f, 0.76f), ExpDay: 1.06f, ExpNight: 0.76f,
            LampK: 1.75f, LampTint: new(1, 0.9f, 0.74f), StreetK: 1.08f, Keys:
        [
            new(7, 0xFFD8A8, 2.6f, 0.32f, 0xF0DCC4, 0.36f, 0.06f),
            new(10, 0xFFE4BC, 2.85f, 0.5f, 0xF4E4D0, 0.38f, 0),
            new(13, 0xFFECCC, 3, 0.7f, 0xF6EADC, 0.4f, 0),
            new(16, 0xFFD09A, 2.85f, 0.45f, 0xF0D6B8, 0.36f, 0.04f),
            new(18.5f, 0xFFA868, 2.4f, 0.32f, 0xD4B098, 0.28f, 0.4f),
            new(19.2f, 0xFFC080, 2.3f, 0.95f, 0x887064, 0.18f, 0.88f),
            new(22, 0xFFBC7C, 2.3f, 0.95f, 0x806A60, 0.16f, 0.9f),
        ]),
        new("E · Tươi sáng", "E Tươi", Shade: new(0.3f, 0.24f, 0.2f, 1.05f), Soft: 1.4f, Sat: 1.18f,
            TintDay: new(1.01f, 1, 0.98f), TintNight: new(1.06f, 0.97f, 0.88f), ExpDay: 1.07f, ExpNight: 0.84f,
            LampK: 1.6f, LampTint: new(1, 0.97f, 0.92f), StreetK: 1.12f, Keys:
        [
            new(7, 0xFFF2DC, 2.7f, 0.42f, 0xECEEF2, 0.34f, 0.03f),
            new(10, 0xFFF8EA, 3, 0.68f, 0xF2F2F4, 0.36f, 0),
            new(13, 0xFFFCF4, 3.15f, 0.88f, 0xF6F6F6, 0.38f, 0),
            new(16, 0xFFE8CC, 2.95f, 0.62f, 0xF2EAE2, 0.36f, 0.02f),
            new(18.5f, 0xFFC490, 2.5f, 0.42f, 0xD8C8C0, 0.3f, 0.3f),
            new(19.2f, 0xFFDCB0, 2.4f, 0.95f, 0x908898, 0.22f, 0.82f),
            new(22, 0xFFD8AC, 2.4f, 0.95f, 0x888094, 0.2f, 0.86f),
        ]),
        new("F · Gỗ ấm", "F Gỗ ấm", Shade: new(0.34f, 0.22f, 0.14f, 1.1f), Soft: 1.9f, Sat: 1.06f,
            TintDay: new(1.06f, 0.99f, 0.9f), TintNight: new(1.1f, 0.94f, 0.78f), ExpDay: 1.04f, ExpNight: 0.76f,
            LampK: 1.8f, LampTint: new(1, 0.9f, 0.76f), StreetK: 1.06f, Keys:
        [
            new(7, 0xFFDCB4, 2.55f, 0.36f, 0xEED8C0, 0.36f, 0.05f),
            new(10, 0xFFE6C4, 2.8f, 0.58f, 0xF2E0CC, 0.38f, 0),
            new(13, 0xFFEED4, 2.95f, 0.8f, 0xF4E6D6, 0.4f, 0),
            new(16, 0xFFD4A4, 2.8f, 0.55f, 0xEED4B8, 0.36f, 0.03f),
            new(18.5f, 0xFFB070, 2.35f, 0.36f, 0xD0AC90, 0.28f, 0.38f),
            new(19.2f, 0xFFBC78, 2.25f, 0.95f, 0x846C5C, 0.18f, 0.88f),
            new(22, 0xFFB874, 2.25f, 0.95f, 0x7C665A, 0.16f, 0.9f),
        ]),
        new("G · Gốc theo giờ", "G Gốc+giờ", Shade: new(0.16499999f, 0.17999999f, 0.465f, 1), Soft: 1.3f, Sat: 1.14f,
            TintDay: new(1, 1, 1), TintNight: new(1.03f, 0.99f, 0.95f), ExpDay: 1, ExpNight: 1,
            LampK: 1.5f, LampTint: new(1, 0.92f, 0.78f), StreetK: 1, Keys:
        [
            new(7, 0xFFEED6, 2.8f, 0.35f, 0xF2E6D8, 0.28f, 0),
            new(10, 0xFFF4E4, 2.95f, 0.6f, 0xF4EBE0, 0.29f, 0),
            new(13, 0xFFF6EA, 2.95f, 0.85f, 0xF4ECE2, 0.3f, 0),
            new(16, 0xFFCB8C, 2.9f, 0.55f, 0xECD6BC, 0.3f, 0.03f),
            new(18.5f, 0xFFC898, 2.6f, 0.42f, 0xE6CCB4, 0.35f, 0.16f),
            new(19.2f, 0xFFEEDC, 3.4f, 0.95f, 0xB4B0B6, 0.32f, 0.62f),
            new(22, 0xFFECD8, 3.4f, 0.95f, 0xACAAB2, 0.3f, 0.66f),
        ]),
    ];
}
