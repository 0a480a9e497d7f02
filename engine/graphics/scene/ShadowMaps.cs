namespace Engine;

/// <summary>
/// The depth maps of sun and lamp, side by side in one texture so that a shader spends one of its 16 on them. A map is drawn again
/// only when its light or something in it has moved.
/// </summary>
static class ShadowMaps
{
    const float LampNear = 0.25f, LampMargin = 8, WidestLamp = 160;
    const int BlockerTaps = 14, EdgeTaps = 32;

    static readonly PropertyId MapsId = "uShadowMaps", SunToMapId = "uSunToMap", LampToMapId = "uLampToMap";
    static readonly PropertyId SunMapId = "uSunMap", LampMapId = "uLampMap", TapsId = "uShadowTaps";

    static RenderTarget? maps;
    static int sunState, lampState;

    public static void Prepare(DrawList list, bool wanted)
    {
        int size = wanted ? Math.Clamp(RenderQuality.ShadowMapSize, 0, 4096) : 0;
        Shader.Globals.Set(TapsId, new Vector2(BlockerTaps, EdgeTaps));
        Shader.Globals.Set(SunMapId, Vector4.Zero);
        Shader.Globals.Set(LampMapId, new Vector4(0, list.Lamp?.Size ?? 0, 0, 0));
        if (size > 0 && list.Sun is { CastsShadows: true, Range: > 0 } sun)
            PrepareSun(list, sun, size);
        if (size > 0 && list.Lamp is { CastsShadows: true, Range: > LampNear } lamp)
            PrepareLamp(list, lamp, size);
        Shader.Globals.Set(MapsId, maps);
    }

    static void PrepareSun(DrawList list, Light sun, int size)
    {
        float reach = sun.Range, depth = 4 * reach;
        var projection = Projection.Orthographic(-reach, reach, -reach, reach, -depth / 2, depth / 2);
        Shader.Globals.Set(SunToMapId, Draw(list, sun, projection, size, new Rect(0, 0, size, size), ref sunState));
        Shader.Globals.Set(SunMapId, new Vector4(2 * reach / size, sun.Size, depth, 0));
    }

    static void PrepareLamp(DrawList list, Light lamp, int size)
    {
        // A little wider than the cone, so that a soft edge at the rim still finds the map.
        float cone = Math.Min(lamp.Cone + LampMargin, WidestLamp), far = lamp.Range;
        var area = new Rect(size, 0, size / 2, size / 2);
        Shader.Globals.Set(LampToMapId, Draw(list, lamp, Projection.Perspective(cone, 1, LampNear, far), size, area, ref lampState));
        float texel = 2 * MathF.Tan(cone * Maths.DegToRad / 2) / area.Width;
        Shader.Globals.Set(LampMapId, new Vector4(texel, lamp.Size, far / (far - LampNear), -far * LampNear / (far - LampNear)));
    }

    /// <returns>From the world to the texture's coordinates and depth.</returns>
    static Matrix4x4 Draw(DrawList list, Light light, Matrix4x4 projection, int size, Rect area, ref int drawnState)
    {
        var target = RenderTarget.Reuse(ref maps, size + size / 2, size, TextureFormat.Depth);
        Matrix4x4 view = Projection.ViewFrom(light.Node), toClip = view * projection;
        int state = HashCode.Combine(target.Id, list.StateOfCasters(toClip));
        if (state != drawnState)
        {
            drawnState = state;
            Gpu.SetTarget(target);
            Gpu.Viewport = area;
            Gpu.Clear(null);
            Gpu.SetView(view, projection);
            list.DrawCasters(toClip);
        }
        var whole = new Vector2(target.Width, target.Height);
        Vector3 half = new Vector3(area.Size / whole, 1) / 2, middle = new(area.Centre / whole, 0.5f);
        return toClip * Matrix4x4.CreateScale(half) * Matrix4x4.CreateTranslation(middle);
    }
}
