/*
 * Checks the pictures that the game loads from its resources, pixel by pixel. The cast's poses are
 * held against the "Counter/cast" file: the ids and their order, the pose lists, and each
 * picture's size, face position and edges. Further tests compare what people's hands hold across
 * the moods, sample one row of a painted shirt, and look for wrong shapes or holes in the comic
 * and day pictures. What touches the engine's resources runs inside Rig.Run.
 */
using Newtonsoft.Json.Linq;

namespace GameTests;

public class IllustrationTests
{
    [Fact]
    public void EveryPoseInTheCastFileIsPaintedWholeWithItsFaceWhereTheFileSays() => Rig.Run(() =>
    {
        var file = UiKit.Json("Counter/cast")!;
        Assert.Equal(CastArt.Ids, ((JObject)file["cast"]!).Properties().Select(entry => entry.Name));
        // Shared by all people and poses, so a picture copied from one person to another is caught
        // too.
        HashSet<int> seen = [];
        foreach (string id in CastArt.Ids)
        {
            Assert.Equal(CastArt.Poses, file["files"]![id]!.Values<string>());
            Assert.All(CastArt.Poses, pose =>
            {
                var (picture, size, face, _) = CastFace.Of(id, pose)!;
                Assert.Equal(new Vector2(picture.Width, picture.Height), size);
                // GetPixel counts rows from the bottom, while the face and size are measured from
                // the top, hence the flip: down 0 reads row Height - 1.
                bool Painted(float x, float down) => picture.GetPixel((int)x, picture.Height - 1 - (int)down).A > 0.05f;
                Assert.True(Painted(face.X - 90, face.Y) && Painted(face.X + 90, face.Y), $"{id} {pose}: no face there");
                Assert.True(Painted(size.X / 2, size.Y - 1), $"{id} {pose} hovers over the counter");
                Assert.False(Enumerable.Range(0, picture.Width).Any(x => Painted(x, 0)), $"{id} {pose} is cut at the top");
                Assert.False(
                    Enumerable.Range(0, picture.Height).Any(y => Painted(0, y) || Painted(size.X - 1, y)), $"{id} {pose} is cut at a side");
                var hash = new HashCode();
                hash.AddBytes(picture.Pixels);
                Assert.True(seen.Add(hash.ToHashCode()), $"{id} {pose} is another picture again");
                picture.Destroy();
            });
        }
    });

    [Fact]
    public void WhatSomebodyHoldsStaysInThatHandInEveryMood() => Assert.All(CastArt.People, person =>
    {
        // One distinct pair over all moods means that a mood may move the arms but not swap, drop
        // or add an object.
        var stances = Enum.GetValues<Stance.Moods>().Select(mood => Stance.Of(person, mood));
        Assert.Single(stances.Select(stance => (stance.Left.Holds, stance.Right.Holds)).Distinct());
    });

    [Fact]
    public void AStripeRunsAcrossBothShouldersWithoutASeam() => Rig.Run(() =>
    {
        var picture = Resources.Load<Texture>(CastArt.PathOf("hector", "neutral"))!;
        // Samples 230 pixels in the row 560 below the top. stripe[115] is the picture's middle
        // column, which the others must match in red.
        const int reach = 115, down = 560;
        var along = Enumerable.Range(picture.Width / 2 - reach, 2 * reach);
        float[] stripe = [.. along.Select(x => picture.GetPixel(x, picture.Height - 1 - down).R)];
        Assert.All(stripe, red => Assert.Equal(stripe[reach], red, 0.02f));
    });

    [Fact]
    public void TheComicAndTheDayCardsHavePicturesThatFillTheirShapes() => Rig.Run(() =>
    {
        Assert.NotNull(UiKit.Load("Day/logo"));
        string[] cards = ["Day/Tex/loading", "Day/Tex/loading_afternoon", "Day/Tex/loading_rain"];
        // Ratios are height over width, so 844 / 475 asks for a card about 1.78 times as high as
        // wide.
        var wanted = IntroComic.Frames.Select(frame => (frame.Picture, frame.Ratio)).Concat(cards.Select(path => (path, 844f / 475)));
        foreach (var (path, ratio) in wanted)
        {
            var picture = Resources.Load<Texture>(path);
            Assert.True(picture != null, $"{path} is missing");
            Assert.Equal(ratio, (float)picture.Height / picture.Width, 0.002f);
            // 361 points from 0.05 to 0.95 each way; the outermost edge isn't sampled.
            var grid = from x in Enumerable.Range(1, 19) from y in Enumerable.Range(1, 19) select new Vector2(x, y) / 20;
            Assert.True(grid.All(at => picture.Sample(at).A > 0.99f), $"{path} has a hole");
        }
    });
}
