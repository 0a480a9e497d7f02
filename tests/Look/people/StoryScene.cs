namespace Look;

/// <summary>The day cards, then the comic's two pages, as the player sees them.</summary>
sealed class StoryScene : Exhibit
{
    protected override void Show()
    {
        foreach (string state in ScreenStates.Days(ScreenStates.Boot("en", withDesk: false)))
        {
            if (state == "comic-1")
                SaveStrip("days");
            AddToStrip();
        }
        SaveStrip("comic");
    }
}
