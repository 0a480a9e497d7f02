using Velmora.MiniGames.PlugMatch;

namespace Look;

/// <summary>The plug match: its lesson, a start, a plug held over a socket too far away and refused, a plug seated, and a win.</summary>
sealed class PlugMatchScene : PuzzleScene<PlugMatchGame>
{
    public override string Name => "plugmatch";

    protected override int StripColumns => 3;

    protected override void Show()
    {
        foreach (string language in Languages)
        {
            bool first = language == "en";
            Open(1, language);
            AddAfter(first ? 0.7 : 1.2);

            Open(first ? 11 : 7, language);
            AddToStrip();
            int[] at = Game.At;
            int tooFar = Enumerable.Range(0, Game.Current.Cells.Length).First(s => Rules.MoveError(Game.Current, at, 0, s) == "cord");
            var finger = Hold(Game.SocketPoint(at[0]), Game.SocketPoint(tooFar).Moved(0, 34));
            AddToStrip();
            finger.Lift();
            AddAfter(0.5);

            Open(first ? 10 : 5, language);
            while (Game.RightNow < 2)
                Play(1);
            AddAfter(0.2);
            Play();
            AddAfter(0.6);
            SaveStrip(language);
        }
    }
}
