/*
 * Turns a tool's id into localised player texts, each given to Lang.T as a key and a wording. Both
 * methods are plain switches that keep no state, but they differ for an id without a case: ToolUse
 * still returns a sentence, while Tip returns null, so its callers must allow for having no tip.
 */
namespace Velmora.Bench;

/// <summary>What the player is told about a tool.</summary>
public static class ToolWords
{
    /// <summary>
    /// Null and unlisted ids fall through to the brush's wording, so a new tool needs its own case
    /// here or it is announced as a brush.
    /// </summary>
    public static string ToolUse(string? tool) => tool switch
    {
        "vacuum" => Lang.T("Level.CleanTools/Use_The_Mini_Vacuum", "Use the mini vacuum"),
        "air" => Lang.T("Level.CleanTools/Use_The_Air_Duster", "Use the air duster"),
        "spray" => Lang.T("Level.CleanTools/Use_The_Spray_Gun", "Use the spray gun"),
        "sponge" => Lang.T("Level.CleanTools/Use_The_Sponge", "Use the 🧽 sponge"),
        "scraper" => Lang.T("Level.CleanTools/Use_The_Plastic_Scraper", "Use the plastic scraper"),
        "spraycan" => Lang.T("Level.CleanTools/Use_The_Spray_Can", "Use the spray can"),
        "sand" => Lang.T("Level.CleanTools/Use_The_Sanding_Block", "Use the sanding block"),
        "wire" => Lang.T("Level.CleanTools/Use_The_Wire_Brush", "Use the wire brush"),
        _ => Lang.T("Level.CleanTools/Use_The_Brush", "Use the 🧹 brush"),
    };

    /// <summary>How to work it; brush and sponge need no words.</summary>
    public static string? Tip(string? tool) => tool switch
    {
        "air" => Lang.T("Level.CleanTools/HOLD_To_Blow_The_Dust", "💨 HOLD to blow the dust"),
        "wire" => Lang.T("Level.CleanTools/SCRUB_To_Take_The_Rust", "🪥 SCRUB to take the rust off"),
        "vacuum" => Lang.T("Level.CleanTools/SWEEP_To_Suck_Up_The", "🌀 SWEEP to suck up the bits"),
        "scraper" => Lang.T("Level.CleanTools/PUSH_One_Way_To_Scrape", "🔪 PUSH one way to scrape"),
        "spray" => Lang.T("Level.CleanTools/HOLD_And_Sweep_To_Spray", "🔫 HOLD and sweep to spray it clean"),
        _ => null,
    };
}
