/*
 * Checks the room behind the counter: its street picture, clock, calendar, lamps and the props
 * that make way for it. CounterRoom may be given its time and street before Build, which has to
 * apply them. Several tests compare the textures' pixels, got through Face, while others call the
 * helpers for digits, cells and clock text directly.
 */
namespace GameTests;

public class CounterRoomTests
{
    [Fact]
    public void WhatTheRoomWasToldBeforeItWasBuiltShows() => Rig.Run(() =>
    {
        CounterRoom room = new(new Node());
        room.SetStreet("night");
        room.SetTime(22, 7);
        room.Build();
        byte[] page = Face(room, "calendarPage").Pixels.ToArray();
        var back = room.roomGo!.FindDeep("BackPicture")!.GetUnder<MeshRenderer>(inactiveToo: true)!.Material!;
        Assert.Same(CounterArt.Load("Counter/Tex/back_evening"), back.Texture);
        // Night uses the evening picture with a bluish tint; rain below must release that picture
        // and leave red and blue equal.
        Assert.True(back.Colour.R < back.Colour.B);

        room.SetTime(22, 8);
        Assert.NotEqual(page, Face(room, "calendarPage").Pixels.ToArray());
        // Going back to day 7 must give the very same pixels, so nothing of day 8 may remain on
        // the page.
        room.SetTime(22, 7);
        Assert.Equal(page, Face(room, "calendarPage").Pixels.ToArray());
        Lang.Set("vi");
        room.SetTime(22, 7);
        Assert.NotEqual(page, Face(room, "calendarPage").Pixels.ToArray());

        var evening = back.Texture!;
        room.SetStreet("rain");
        Assert.Equal((false, back.Colour.R), (evening.Alive, back.Colour.B));
    });

    /// <summary>
    /// Day 1 gives 1 and day 7 gives 0, so 0 stands for Sunday. Day -1 gives 6, which means that
    /// negative days wrap round too.
    /// </summary>
    [Fact]
    public void TheFirstDayIsAMondayAndTheSeventhASunday() =>
        Assert.Equal([6, 0, 1, 6, 0], ((int[])[-1, 0, 1, 6, 7]).Select(CalendarDigits.WeekDay));

    [Fact]
    public void TheClockShowsTheMinuteAtWhichTheRoomComesUp() => Rig.Run(() =>
    {
        CounterRoom room = new(new Node());
        room.Build();
        room.SetHour(8.25f);
        room.Show(true);
        // The middle bar of the second digit: an eight has it, a seven doesn't.
        Assert.True(Face(room, "clockScreen").GetPixel(86, 50).G < 0.4f);
        room.SetTime(7.25f, 1);
        Assert.True(Face(room, "clockScreen").GetPixel(86, 50).G > 0.7f);
        // 495 is 8 × 60 + 15, and 1440 wraps to midnight instead of reading 24:00.
        Assert.Equal(["08:15", "23:59", "00:00"], ((int[])[495, 1439, 1440]).Select(WallClock.TextOf));
    });

    [Fact]
    public void TheRoomsDataCanAskForTheOldRoom() => Rig.Run(() =>
    {
        Shopfront.Replace("Counter/room.json",
            "{newRoom: false, street: {position: [10, 90, -67], size: [200, 100]}, lamp: {position: [2, 9, -3], color: '#fff', intensity: 1}}");
        Rig.ExpectLog("clock / calendar meshes not found");
        Node root = new();
        CounterRoom room = new(root);
        room.Build();
        room.Show(true);
        Assert.False(room.UsesNewRoom);
        Near.Equal(new Vector3(-1, 9, -22), root.FindDeep("street")!.Position);
        var lamp = root.Find("Counter Lamp")!.Get<Light>()!;
        Assert.Equal(0.62f * MathF.Pow(5, 0.7f), lamp.Intensity, 3);
        // The data has the lamp at x = 2; its sign is turned on the way into the scene.
        Near.Equal(new Vector3(-2, 9, -3), lamp.Node.Position);
    });

    /// <summary>
    /// The edge is rounded to quarters and split into a whole column and the quarters left: 10.9
    /// becomes 11.0, so column 11 and band 0. -0.75 is column -1 plus one quarter, so the column is
    /// rounded down, not towards zero.
    /// </summary>
    [Theory]
    [InlineData(10.9f, 11, 0)]
    [InlineData(10.375f, 10, 2)]
    [InlineData(-0.75f, -1, 1)]
    public void ADigitIsSetToAQuarterOfAPixel(float edge, int column, int band) => Assert.Equal((column, band), CalendarDigits.Snap(edge));

    /// <summary>
    /// The cell is two wide and the page two high. At x = -1 or 2 one column stays on the page,
    /// which inks 2 pixels. Column 3 plus 2 passes the sheet's width of 4, and rows from -1 or 2
    /// leave its height of 3, so nothing is drawn.
    /// </summary>
    [Theory]
    [InlineData(0, 0, -1, 2)]
    [InlineData(0, 0, 2, 2)]
    [InlineData(3, 0, 0, 0)]
    [InlineData(0, -1, 0, 0)]
    [InlineData(0, 2, 0, 0)]
    public void ACellIsCutAtThePagesEdgeAndRefusedOutsideItsSheet(int cellX, int srcY0, int x, int inked)
    {
        PixelSheet page = new(3, 2), sheet = new(4, 3);
        Array.Fill(sheet.Pixels, new Colour32(9, 9, 9, 255));
        page.Blit(sheet, cellX, 2, x, srcY0);
        Assert.Equal(inked, page.Pixels.Count(pixel => pixel.A > 0));
    }

    [Fact]
    public void LampAndMugGoAsideAndBackToWhereTheBenchLastPutThem() => Rig.Run(() =>
    {
        Node lamp = new() { Position = new Vector3(-5, 0, -9) }, mug = new() { Position = new Vector3(4, 0, -9) };
        new Node("shade", lamp) { LocalPosition = new Vector3(2, 3, 0) }.Add(new MeshRenderer(Primitives.Cube));
        // Repeating true must not push the props further, and switching off and on must not add
        // up.
        foreach (bool on in (bool[])[true, true, false, true, true])
            Counter.PlaceRoomProps(lamp, mug, on);
        Near.Equal(new Vector3(4.15f, 0, -9), mug.Position);
        Near.Equal(Maths.Euler(0, -15, 0), lamp.Rotation);
        // The lamp turns by 15 degrees, yet its shade stays at -5 + 2 = -3, so the lamp's own
        // position has to make up for the turn.
        Near.Equal(new Vector3(-3, 3, -9), lamp.Find("shade")!.Position);
        Counter.PlaceRoomProps(lamp, mug, false, dt: 0.2f);
        // After 0.2 seconds the mug is halfway back from 4.15 to 4.
        Near.Equal(new Vector3(4.075f, 0, -9), mug.Position);

        (lamp.Position, lamp.Rotation, mug.Position) = (new Vector3(-7, 0, -9), Quaternion.Identity, new Vector3(6, 0, -9));
        // The bench has moved the props meanwhile, so these new places must replace the remembered
        // ones.
        Counter.PlaceRoomProps(lamp, mug, true);
        Counter.PlaceRoomProps(lamp, mug, false);
        Near.Equal(new Vector3(-7, 0, -9), lamp.Position);
        Near.Equal(new Vector3(6, 0, -9), mug.Position);
    });

    /// <summary>
    /// Inactive renderers are included, because a room can be read here without Show having been
    /// called.
    /// </summary>
    static Texture Face(CounterRoom room, string name) =>
        room.roomGo!.FindDeep(name)!.GetUnder<MeshRenderer>(inactiveToo: true)!.Material!.Texture!;
}
