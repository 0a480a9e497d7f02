/*
 * Writes the lights and room of a DrawList into the shader globals, where a uniform finds them if
 * neither its material nor a declared property has a value. Publish does this once the list is
 * gathered, and sets values for missing lights too, so that the last camera's don't linger in
 * effect. The reflections are a volume texture kept between calls and drawn again only when the
 * room's colours or the window's direction change. Drawing them changes the target, so a caller
 * sets its own afterwards.
 */
namespace Engine;

/// <summary>Tells the shaders about a scene's lights and room; include/light.glsl is the other end.</summary>
static class Lighting
{
    const int RoomPictureSize = 96, RoomSlices = 8;

    static readonly Vector4[] pointPlaces = new Vector4[Light.MostPoints], pointColours = new Vector4[Light.MostPoints];
    static RenderTarget? reflections;
    /// <summary>
    /// The room colours and window direction that reflections was last drawn with.
    /// </summary>
    static (Colour, Colour, Colour, Vector3) mirrored;

    static ShaderValues Globals => Shader.Globals;

    public static void Publish(DrawList list)
    {
        // Null passes through the minus, so without a sun this is straight up.
        var toSun = -list.Sun?.Node.Forward ?? Vector3.Up;
        PublishSun(list.Sun, toSun);
        PublishLamp(list.Lamp);
        PublishPoints(list.Points);
        PublishRoom(list.Room, toSun);
        // A pass that draws flat shadows for this camera says otherwise.
        Globals.Set("uFlatShadowsOn", 0);
    }

    static void PublishSun(Light? sun, Vector3 toSun)
    {
        Globals.Set("uToSun", toSun);
        Globals.Set("uSunColour", LightOf(sun));
        Globals.Set("uSkyColour", sun is null ? default : sun.SkyColour.Linear.Rgb * sun.SkyIntensity);
        var panes = sun?.Panes ?? default;
        Globals.Set("uPanes", new Vector4(panes.Columns, panes.Rows, panes.Size.X, panes.Size.Y));
        // The floor of 0.001 keeps the blurred edge from having no width.
        Globals.Set("uPaneEdge", new Vector2(panes.Bar, Math.Max(panes.Blur, 0.001f)) / 2);
        // Z goes out inverted, 4 as 0.25, and zero or less as 0.
        Globals.Set("uPanePool", panes.Pool with { Z = panes.Pool.Z > 0 ? 1 / panes.Pool.Z : 0 });
        Globals.Set("uSunView", sun is null ? Matrix4x4.Identity : Projection.ViewFrom(sun.Node));
    }

    static void PublishLamp(Light? lamp)
    {
        // Without a lamp, nothing lies inside this cone.
        Globals.Set("uLampCone", new Vector2(2, 3));
        // The lamp's other globals keep their old values, which the cone set above makes harmless:
        // no cosine reaches 2.
        if (lamp is null)
            return;
        // Cone is the full angle in degrees: 60 gives cos 30 = 0.866.
        float rim = MathF.Cos(lamp.Cone * Maths.DegToRad / 2);
        // SoftRim moves the inner edge from the rim (0) to the axis (1). The small addition keeps
        // the two edges apart even at 0.
        Globals.Set("uLampCone", new Vector2(rim, float.Lerp(rim, 1, lamp.SoftRim) + 0.0001f));
        Globals.Set("uLampColour", LightOf(lamp));
        Globals.Set("uLampPlace", PlaceOf(lamp));
        Globals.Set("uLampDirection", lamp.Node.Forward);
    }

    static void PublishPoints(ListView<Light> points)
    {
        // The list runs from strong to weak, so the weakest are dropped when there are too many.
        int count = Math.Min(points.Count, Light.MostPoints);
        // Both arrays are sent whole. Old places may stay in the unused entries, as their colours
        // are black.
        Array.Clear(pointColours);
        for (int i = 0; i < count; i++)
            (pointPlaces[i], pointColours[i]) = (PlaceOf(points[i]), new Vector4(LightOf(points[i]), 0));
        Globals.Set("uPointCount", count);
        Globals.Set("uPointPlaces", pointPlaces);
        Globals.Set("uPointColours", pointColours);
    }

    static void PublishRoom(Room room, Vector3 toSun)
    {
        Globals.Set("uRoomAbove", room.Above);
        Globals.Set("uRoomLevel", room.Level);
        Globals.Set("uRoomBelow", room.Below);
        Globals.Set("uRoomTint", room.Tint);
        Globals.Set("uRoomStrength", new Vector3(room.Intensity, room.Reflections, room.Sheen));

        // The window in the reflections follows a wandering sun in steps.
        var wanted = (room.Above, room.Level, room.Below, Window: Vector3.Round(toSun * 32).Normalised);
        // The rounding to steps of 1/32 makes small turns of the sun compare equal. Intensity
        // isn't compared, as it goes out separately in uRoomStrength.
        if (reflections is null || mirrored != wanted)
            DrawReflections(wanted.Window);
        mirrored = wanted;
        Globals.Set("uReflections", reflections);
    }

    /// <summary>
    /// The painter is given just the direction and the slice, so PublishRoom sets the room's
    /// colours before calling this.
    /// </summary>
    static void DrawReflections(Vector3 toWindow)
    {
        reflections ??= new RenderTarget(TextureShape.Volume, RoomPictureSize, RoomPictureSize, RoomSlices, TextureFormat.RgbaHalf);
        var painter = new Material("Hidden/Reflections");
        painter.Set("_ToWindow", toWindow);
        for (int slice = 0; slice < RoomSlices; slice++)
        {
            painter.Set("_Slice", slice);
            Gpu.SetTarget(reflections, slice);
            Gpu.Fill(painter);
        }
    }

    static Vector3 LightOf(Light? light) => light is null ? default : light.Colour.Linear.Rgb * light.Intensity;

    /// <summary>
    /// W is the inverse of the range: 5 gives 0.2, and 0 is held to 1000 rather than infinity.
    /// </summary>
    static Vector4 PlaceOf(Light light) => new(light.Node.Position, 1 / Math.Max(light.Range, 0.001f));
}
