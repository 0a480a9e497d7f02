/*
 * Turns a half-size depth picture of the scene into an occlusion picture, smooths it in two blur
 * passes and hands it to shaders through globals. In each scene either Measure or TurnOff has to
 * run before lit things are drawn, as the globals keep what was set last.
 */
namespace Engine;

/// <summary>What makes things sit on the desk: how much of the room and the window's sky each point sees, at half size.</summary>
sealed class Occlusion
{
    const int MeasurePass = 0, BlurPass = 1;

    readonly Material material = new("Hidden/Occlusion");
    RenderTarget? depth, measured, spare;

    public static void TurnOff() => Shader.Globals.Set("uOcclusionOn", 0);

    public void Measure(DrawList list, RenderTarget scene, Matrix4x4 view, Matrix4x4 projection, float strength)
    {
        // Rounds up, so that 1081 pixels give 541 and a scene one pixel wide still gets a target.
        int width = (scene.Width + 1) / 2, height = (scene.Height + 1) / 2;
        Gpu.SetTarget(RenderTarget.Reuse(ref depth, width, height, TextureFormat.Depth));
        Gpu.Clear(null);
        Gpu.SetView(view, projection);
        list.DrawLitDepth();

        RenderTarget.Reuse(ref measured, width, height, TextureFormat.RgbaHalf);
        RenderTarget.Reuse(ref spare, width, height, TextureFormat.RgbaHalf);
        material.Set("_ClipToWorld", (view * projection).Inverted);
        material.Set("_Reach", list.Room.OcclusionReach);
        material.Set("_Strength", strength);
        Run(MeasurePass, depth!, measured!, Vector2.Zero);
        Run(BlurPass, measured!, spare!, Vector2.UnitX);
        // The second blur writes back into the first target, as a pass can't read what it draws
        // to; so the finished picture is in measured, which is published below.
        Run(BlurPass, spare!, measured!, Vector2.UnitY);

        Shader.Globals.Set("uOcclusion", measured);
        Shader.Globals.Set("uOcclusionOn", 1);
    }

    public void Release()
    {
        depth?.Destroy();
        measured?.Destroy();
        spare?.Destroy();
    }

    void Run(int pass, Texture from, RenderTarget to, Vector2 step)
    {
        material.Set("_Src", from);
        material.Set("_Step", step);
        Gpu.SetTarget(to);
        Gpu.Fill(material, pass);
    }
}
