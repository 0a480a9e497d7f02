using Testing;

namespace Look;

/// <summary>The shop in the morning, as the target shows it.</summary>
sealed class CounterShopScene : CounterExhibit
{
    protected override void Show()
    {
        OpenShop();
        Arrive();
        Rig.Until(() => Talk.LineOut);
    }
}

/// <summary>The shop at each time of day and in rain, on the tier of a software driver.</summary>
sealed class CounterHoursScene : CounterExhibit
{
    static readonly (string, float, int)[] Hours =
        [("morning", 9.6f, 2), ("afternoon", 14.5f, 7), ("evening", 18.45f, 18), ("rain", 11, 24)];

    protected override void Show()
    {
        Quality.WithoutCard = true;
        Quality.Apply("low");
        OpenShop();
        foreach (var (street, hour, day) in Hours)
        {
            Counter.SetStreet(street);
            Counter.SetTime(hour, day);
            Arrive();
            Rig.Until(() => Talk.LineOut);
            AddToStrip();
            Talk.Drop();
        }
    }
}

/// <summary>The shop in a tall, a broad and a landscape window, which changes while the customer talks.</summary>
sealed class CounterWindowsScene : CounterExhibit
{
    protected override void Show()
    {
        OpenShop();
        Arrive();
        Rig.Until(() => Talk.LineOut);
        foreach (var (width, height) in new[] { (380, 844), (820, 844), (900, 844) })
        {
            Screen.Resize((int)(width * Scale), (int)(height * Scale));
            Rig.Seconds(0.2);
            Shoot($"{width}");
        }
    }
}

/// <summary>Strips of an arrival, the way to the bench, the parcel opening, and a hand-back.</summary>
sealed class CounterVisitScene : CounterExhibit
{
    public override (int Width, int Height) Size => (285, 506);

    protected override void Show()
    {
        OpenShop();
        var arrival = Arrive();
        Film(1, 0.04);
        Film(5, 0.3);
        SaveStrip("arrival");

        Rig.Until(() => Talk.LineOut);
        Talk.AutoTap();
        Film(5, 0.17);
        Film(1, 0.6);
        SaveStrip("to-bench");

        Counter.Tap(Counter.ParcelStage!.Value);
        Film(12, 0.15);
        Rig.Until(() => arrival.IsCompleted);
        SaveStrip("opening");

        var handBack = Counter.HandBack(Job, Bench.Level!.device, null, null);
        Film(6, 0.2);
        Film(5, 0.48);
        Rig.Until(() => handBack.IsCompleted);
        Counter.WalkOff();
        Film(1, 0.4);
        SaveStrip("hand-back");
    }
}

/// <summary>The older kind of room, as a few plain boxes: a flat street behind its window, and the window's glow switched on.</summary>
sealed class CounterOldRoomScene : CounterExhibit
{
    public override (int Width, int Height) Size => (760, 844);

    protected override void Show()
    {
        Resources.AddPainter("Counter/room", PlainRoom);
        (CounterRoom.NewRoom, WindowGlow.WindowLightOn) = (false, true);
        OpenShop();
        Counter.SetStreet("afternoon");
        Arrive();
        Rig.Until(() => Talk.LineOut);
    }

    static Node PlainRoom()
    {
        var room = new Node("plain room", DeviceLoader.ModelHolder);
        Box("counter_static", new(0, 1, -16.2f), new(60, 2.04f, 2.8f), 0x8A5A34);
        Box("lintel", new(0, 25, -17), new(60, 20, 0.4f), 0x5E7058);
        Box("left", new(19.75f, 7.5f, -17), new(20, 15, 0.4f), 0x5E7058);
        Box("right", new(-19.75f, 7.5f, -17), new(20, 15, 0.4f), 0x5E7058);
        Face("clockScreen", Counter.Quad(-6, -1, 18, 16));
        Face("calendarPage", Counter.Quad(1, 4.2f, 19.4f, 15.4f));
        return room;

        void Box(string name, Vector3 at, Vector3 size, int colour) =>
            new Node(name, room) { LocalPosition = at, LocalScale = size }.Add(new MeshRenderer(Primitives.Cube, Unlit(Colour.Hex(colour))));

        void Face(string name, Mesh quad) =>
            new Node(name, room) { LocalPosition = new(0, 0, -16.7f) }.Add(new MeshRenderer(quad, Unlit(Colour.White)));

        static Material Unlit(Colour colour) => new(Shader.UnlitName) { Colour = colour, Cull = Cull.Off };
    }
}

/// <summary>The day's stamp, switched on, to the right of the window; and a talk in Vietnamese that may be skipped.</summary>
sealed class CounterStampScene : CounterExhibit
{
    public override (int Width, int Height) Size => (760, 844);

    protected override void Show()
    {
        DayStamp.DayStampOn = true;
        OpenShop();
        Lang.Set("vi");
        Counter.SetTime(8.25f, 23);
        Arrive("Chào anh! Cái đài của em tự dưng im bặt. Anh xem giúp em nhé?", skippable: true);
        Rig.Until(() => Talk.LineOut);
    }
}

/// <summary>The picture on each job's parcel, on the paper of the label.</summary>
sealed class ParcelLabelsScene : CounterExhibit
{
    protected override int StripColumns => 9;

    protected override void Show()
    {
        OpenShop();
        for (int job = 0; job < 36; job++)
        {
            Bench.StartJob(job);
            Rig.Frames(2);
            var picture = Counter.ContentsPicture(mended: false)!;
            for (int i = 0; i < picture.Width * picture.Height; i++)
            {
                var (x, y) = (i % picture.Width, i / picture.Width);
                var own = picture.GetPixel(x, y);
                picture.SetPixel(x, y, Colour.Lerp(Colour.Hex(0xFFF6E0), own.WithAlpha(1), own.A));
            }
            AddToStrip(picture);
        }
    }
}
