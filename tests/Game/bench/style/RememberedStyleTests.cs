/*
 * Checks that the style step of a job can be left and taken up again with its paint, its stickers
 * and its chosen tab. Most tests act on a first level, note what they want to compare, and then
 * call Launch, which has the running level remember itself, restarts the rig and opens the same
 * job anew. The values have to be noted before that call, because the level that it returns is
 * another one. The tests share Save.Data, the resource folders and the files of the job's memory,
 * so the order of saving, damaging and launching matters.
 */
using Newtonsoft.Json.Linq;
using Ask = Velmora.Player.Economy.Ask;

namespace GameTests;

/// <summary>The toaster, here with a wish for paint as well, is left in its style step and taken up again.</summary>
public class RememberedStyleTests
{
    /// <summary>
    /// Serves for the first start as well as for the return: with no game or level running, the
    /// null checks skip the remembering. The paint wish is assigned rather than appended, so a
    /// second call gives the same record even if it reads the first call's copy.
    /// </summary>
    static Level Launch()
    {
        // Has to come before the restart, since it is the level still running that is asked to
        // remember.
        BenchGame.Instance?.Level?.Memory.Remember();
        Rig.Restart();
        var record = JObject.Parse(Resources.Text("Models/toaster2")!);
        record["game"]!["paint"] = JArray.Parse("[{part: 'shell', color: '#3b82f6', face: '-z'}]");
        string folder = Files.InData("test content");
        File.WriteAllText(Path.Join(Directory.CreateDirectory(Path.Join(folder, "Models")).FullName, "toaster2.json"), record.ToString());
        // Goes to the front of the list before the shop opens the job, so that the record with the
        // paint wish can be found when the job loads.
        Resources.Folders = [folder, .. Resources.Folders];
        return Shop.Open(StyleBench.StickerJob).Level!.ToStyleStep();
    }

    /// <summary>
    /// The paint is in the save before the launch. Callers count on a finished coat and exactly one
    /// sticker, hence the two seconds between the automatic finish and the sticker.
    /// </summary>
    static Level PaintedWithOneSticker()
    {
        Save.Data.paints.Add("glitter_blue");
        Save.Write();
        var level = Launch();
        level.Brush(9, 0);
        level.Styling.PickColor(StyledBox.Red);
        level.Styling.AutoFinishPaint();
        Rig.Seconds(2);
        StyleBench.Carry(4, level.StickerSpot(level.OnStylePart(1, -1))).Release();
        return level;
    }

    [Fact]
    public void AFinishedCoatAndItsStickerComeBack() => Rig.Run(() =>
    {
        var level = PaintedWithOneSticker();
        // ToArray copies the pixels, so what happens to the first level's picture later cannot
        // change the expected value.
        var (picture, was, wanted) =
            (level.byId["shell"].PaintPicture().Pixels.ToArray(), level.Styling.Sticking.Stickers[0], level.Styling.WantedName);
        var (place, turn, size, shape) = (was.decal.LocalPosition, was.decal.LocalRotation, was.decal.LocalScale, was.mesh.Bounds);
        var judged = level.Styling.paintAsk;
        // More paints are owned on the return than before. A wish chosen afresh from the owned
        // paints could differ, and the comparison of WantedName would show it.
        Save.Data.paints.AddRange(["teal", "coral"]);
        Save.Write();

        level = Launch();
        var (shell, now) = (level.byId["shell"], Assert.Single(level.Styling.Sticking.Stickers));
        Assert.True(picture.AsSpan().SequenceEqual(shell.PaintPicture().Pixels));
        Assert.Equal((true, 1), (shell.style.coat!.done, shell.style.coat.Fx.X));
        Assert.Equal((was.id, 1, "sticker"), (now.id, shell.style.stickerCount, level.Styling.styleTab));
        Assert.Equal((judged, wanted), (level.Styling.paintAsk, level.Styling.WantedName));
        Near.Equal(place, now.decal.LocalPosition);
        Near.Equal(turn, now.decal.LocalRotation);
        Near.Equal(size, now.decal.LocalScale);
        Near.Equal(shape.Size, now.mesh.Bounds.Size, 0.005f);
    });

    [Fact]
    public void AStickerThatIsBeingMovedIsStillWhereItWas() => Rig.Run(() =>
    {
        var level = PaintedWithOneSticker();
        Rig.Seconds(2);
        var (was, at) = (level.Styling.Sticking.Stickers[0], level.world.Project(level.Styling.Sticking.Stickers[0].decal.Position));
        var place = was.decal.LocalPosition;
        // This hand is not released before the relaunch, so the level is left in the middle of a
        // drag.
        var hand = StyleBench.Grab(at);
        hand.MoveTo(level.world.ToScreen(at + new Vector2(60, 0)));
        Rig.Frames(3);
        // A sticker in the hand does not count as placed, yet the memory must list it. The
        // expected place is the one noted before the grab, not the one 60 units aside.
        Assert.Equal((true, 0), (level.Styling.Sticking.StickerDragging, level.Styling.Sticking.PlacedStickers));
        Assert.Single(level.Memory.MemoryNow()["stickers"]!);

        Near.Equal(place, Assert.Single(Launch().Styling.Sticking.Stickers).decal.LocalPosition);
    });

    /// <summary>The lower one was lifted, and let go where it doesn't hold.</summary>
    [Fact]
    public void OfTwoStickersThatOverlapTheUpperOneStaysThat() => Rig.Run(() =>
    {
        var level = PaintedWithOneSticker();
        var under = level.Styling.Sticking.Stickers[0];
        StyleBench.Carry(1, level.world.Project(under.decal.PointToWorld(new Vector3(0.5f, 0, 0)))).Release();
        var upper = level.Styling.Sticking.Stickers[1];
        Rig.Seconds(2);
        var hand = StyleBench.Grab(level.world.Project(under.decal.Position));
        hand.MoveTo(level.world.ToScreen(level.world.Project(upper.decal.Position)));
        Rig.Frames(2);
        hand.Release();
        // The refused sticker has gone back to the end of the list although it still lies below.
        // List order and drawing order differ from here on, so the relaunched stickers are sorted
        // by mat.Queue; a return that went by the list would swap them.
        Assert.Equal([upper, under], level.Styling.Sticking.Stickers);

        Assert.Equal([under.id, upper.id], Launch().Styling.Sticking.Stickers.OrderBy(sticker => sticker.mat.Queue).Select(sticker => sticker.id));
    });

    /// <summary>The oldest picture has the fronts alone, a later one also what lies behind them.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void APictureOfThePaintFromAnOlderVersionStillFits(int layers) => Rig.Run(() =>
    {
        var level = Launch();
        level.Brush(StyledBox.Blue, 0);
        var (shell, coat) = (level.byId["shell"], level.byId["shell"].style.coat!);
        float covered = coat.Coverage();
        var now = shell.PaintPicture();
        var older = new Texture(now.Width, now.Height * layers / 3, TextureFormat.Rgba8);
        // The picture holds three layers one below the other, so the first third or two thirds of
        // the bytes are whole layers: with layers = 2, a picture 3h high is cut to 2h.
        older.Write<byte>(now.Pixels[..(now.Pixels.Length * layers / 3)]);
        Assert.True(coat.Recall(older.EncodePng(), StyledBox.Blue, finished: false));
        Assert.Equal(covered, coat.Coverage(), 0.02f);
        // What an older version showed beyond that had the same paint.
        int layer = now.Pixels.Length / 3;
        var recalled = shell.PaintPicture().Pixels;
        // With one layer recalled the second stays all zero; with two it has paint. In both cases
        // the third must equal the second.
        Assert.Equal(layers > 1, recalled.Slice(layer, layer).ContainsAnyExcept((byte)0));
        Assert.True(recalled.Slice(layer, layer).SequenceEqual(recalled[(2 * layer)..]));
    });

    [Fact]
    public void ACoatThatIsStillBrushedIsBrushedOn() => Rig.Run(() =>
    {
        var level = Launch();
        level.Brush(StyledBox.Blue, 0);
        var style = level.Styling;
        var (covered, strokes, gap) = (style.stylePart!.style.coat!.Coverage(), style.paintStrokes,
            style.stylePart.style.coat.BiggestGap());
        // Makes sure that the coat is neither empty nor nearly finished, or the comparison after
        // the return would say little.
        Assert.InRange(covered, 0.1f, 0.9f);

        style = Launch().Styling;
        var coat = style.stylePart!.style.coat!;
        Assert.Equal((StyledBox.Blue, true, strokes), (style.paintPick, style.PaintLoaded(), style.paintStrokes));
        Assert.Equal((StyledBox.Blue, 1), coat.AskedColour());
        // What the brush's rim has painted counts now too, and rays along an edge may find a few places more or less than before.
        const float Few = 0.01f;
        // The range is lopsided, as coverage may grow more than it may shrink: 0.50 may come back
        // as 0.49 to 0.57. The gap goes the other way, so 0.30 may become 0.23 to 0.31.
        Assert.InRange(coat.Coverage(), covered - Few, covered + 0.07f);
        Assert.InRange(coat.BiggestGap(), gap - 0.07f, gap + Few);
    });

    [Theory]
    [InlineData("cut short")]
    [InlineData("another file")]
    public void ADamagedPictureCostsOnlyItsCoat(string damage) => Rig.Run(() =>
    {
        var level = PaintedWithOneSticker();
        level.Memory.Remember();
        // Launch calls Remember on this level once more. Without its handler that call should not
        // write over the damage done below.
        level.Memory.onRemember = null;
        Saving.Finish();
        string name = Styling.CoatFile(level.parts.IndexOf(level.byId["shell"]));
        string file = Path.Join(JobMemory.Dir, name);
        if (damage == "cut short")
        {
            File.WriteAllBytes(file, File.ReadAllBytes(file)[..200]);
        }
        else
        {
            // The copy is a whole picture, but the main file now names it instead of the coat's
            // own file. So it has to be turned down for its name, not for its content.
            File.Copy(file, Path.Join(JobMemory.Dir, "other.png"));
            File.WriteAllText(JobMemory.MainFile, File.ReadAllText(JobMemory.MainFile).Replace(name, "other.png"));
        }

        var style = Launch().Styling;
        // The coat is gone and the step is back at its paint tab with nothing judged, while the
        // sticker is kept.
        Assert.Equal(("paint", Ask.None, 0, 1),
            (style.styleTab, style.paintAsk, style.stylePart!.style.coat!.Coverage(), style.Sticking.PlacedStickers));
    });
}
