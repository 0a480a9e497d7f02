namespace Velmora.Look;

// The mask, in three layers that build on each other: desk props, still casters, moving ones. Red is every shadow, the
// brighter the higher its caster; green is the device's.
public static partial class PlanarShadows
{
    const float Texel = 0.028f, Margin = 0.5f, FarthestFromFocus = 40;
    const int FewestTexels = 64, MostTexels = 1536;

    /// <summary>Where the mask lies while the camera looks over the desk. All of that then shows its edge, so nothing may pass there.</summary>
    const float Nowhere = 1000;

    /// <summary>Higher than any caster.</summary>
    const float Sky = 99;

    static readonly PropertyId TexId = "_LookPlanarTex", SoftId = "_LookPlanarSoft", RectId = "_LookPlanarRect", SunId = "_LookSunDir";
    static readonly PropertyId DeskYId = "_LookPlanarDeskY", LenId = "_LookPlanarLen", CasterGId = "_CasterG", LiesId = "_CasterLies", TopId = "_CasterTop", OnId = "uFlatShadowsOn";

    /// <summary>How often the props' layer, the still layer and anything at all have been drawn.</summary>
    public static int StaticBakes { get; private set; }

    public static int SlowDraws { get; private set; }
    public static int MovingDraws { get; private set; }

    /// <summary>Redraws every layer in every frame, for measuring what the layers save.</summary>
    public static bool ProbeEveryFrame { get; set; }

    /// <summary>The finished mask; null before the first.</summary>
    public static RenderTarget? MaskNow { get; private set; }

    /// <summary>What a camera sees of the desk at that height, in world x and z.</summary>
    public static Rect Rect(Camera camera, float height)
    {
        Vector2 least = new(float.MaxValue), most = new(float.MinValue);
        for (int corner = 0; corner < 4; corner++)
        {
            var ray = camera.ViewportToRay(new Vector2(corner & 1, corner >> 1));
            var hit = ray.At(Math.Min(DistanceDown(ray, height) ?? camera.Far, camera.Far)).XZ;
            (least, most) = (Vector2.Min(least, hit - new Vector2(Margin)), Vector2.Max(most, hit + new Vector2(Margin)));
        }
        if (LookScene.Instance?.Desk?.Bounds is { } desk)
            (least, most) = (Vector2.Max(least, desk.Min.XZ), Vector2.Min(most, desk.Max.XZ));

        var sight = new Ray(camera.Node.Position, camera.Node.Forward);
        var focus = sight.At(DistanceDown(sight, height) ?? 0).XZ;
        least = Vector2.Max(least, focus - new Vector2(FarthestFromFocus));
        most = Vector2.Min(most, focus + new Vector2(FarthestFromFocus));
        for (int axis = 0; axis < 2; axis++)
        {
            if (most[axis] - least[axis] >= 1)
                continue;
            bool looksThere = Math.Abs((least[axis] + most[axis]) / 2 - focus[axis]) < 1;
            float middle = looksThere ? focus[axis] : Nowhere;
            (least[axis], most[axis]) = (middle - 1, middle + 1);
        }
        return new Rect(least, most - least);
    }

    static float? DistanceDown(Ray ray, float height) => ray.Direction.Y < -0.001f ? (height - ray.Origin.Y) / ray.Direction.Y : null;

    public sealed class Pass(Material mat) : IDisposable
    {
        /// <summary>The cosine of the turn of the sun, 0.15°, from which on the props' shadows are redrawn.</summary>
        const float SameSun = 0.9999966f;

        const int ShrinkPass = 0, BlurPass = 1, Coarser = 4;

        readonly ShaderValues inputs = new();
        readonly Material softening = new("Hidden/Velmora/SoftenMask");
        readonly List<Caster> still = [], fast = [];
        RenderTarget? rt, rtStatic, rtSlow, soft, softSpare;
        (Vector4 Rect, Vector3 Sun, int Version, double Signature) baked;
        double slowSig, movedSig;

        public void Draw(Camera camera)
        {
            var area = Rect(camera, LookScene.DeskTop);
            var rect = new Vector4(area.Min, 1 / Math.Max(area.Width, 0.001f), 1 / Math.Max(area.Height, 0.001f));
            bool resized = Allocate(area.Size);
            Casters();

            var now = (Rect: rect, Sun: Shader.Globals.GetVector(SunId).AsVector3().Normalised, listVersion, Signature(props));
            bool drawsProps = resized || ProbeEveryFrame || (now.listVersion, now.Item4) != (baked.Version, baked.Signature)
                || Vector4.DistanceSquared(rect, baked.Rect) > 1e-8f || Vector3.Dot(now.Sun, baked.Sun) < SameSun;
            var sums = Split(still, fast);
            bool drawsStill = drawsProps || sums.slow != slowSig, drawsFast = fast.Count > 0 && (drawsStill || sums.fast != movedSig);
            (slowSig, movedSig, MaskNow) = (sums.slow, sums.fast, fast.Count > 0 ? rt : rtSlow);

            inputs.Set(LookFeature.DirId, rect);
            // Half the faces of a solid cover its shadow; only a single sheet needs both sides.
            inputs.Set("_Cull", (float)(LookPost.Lite ? Cull.Back : Cull.Off));
            inputs.Set(LookFeature.P0, LookScene.DeskTop);
            if (drawsProps)
            {
                (baked, StaticBakes) = (now, StaticBakes + 1);
                DrawLayer("Planar shadow mask: desk props", rtStatic!, null, props, PropShadowLength);
            }
            if (drawsStill)
            {
                SlowDraws++;
                DrawLayer("Planar shadow mask: still casters", rtSlow!, rtStatic, still, DeviceShadowLength);
            }
            if (drawsFast)
                DrawLayer("Planar shadow mask: moving casters", rt!, rtSlow, fast, DeviceShadowLength);
            if (drawsStill || drawsFast)
            {
                MovingDraws++;
                Soften(MaskNow!);
            }
            Publish(rect);
        }

        public void Dispose()
        {
            foreach (var target in (RenderTarget?[])[rt, rtStatic, rtSlow, soft, softSpare])
                target?.Destroy();
            softening.Destroy();
            MaskNow = MaskNow.IfAlive();
        }

        static int TexelsFor(float length) => NoPowerOfTwo(Math.Clamp((int)MathF.Ceiling(length / Texel), FewestTexels, MostTexels));

        /// <summary>
        /// A software driver reads pictures with such a side in another way, for which it first translates every lit shader anew: that
        /// takes seconds, in the middle of a zoom.
        /// </summary>
        static int NoPowerOfTwo(int side) => side | 1;

        /// <summary>A change of up to a fifth keeps the masks, at a slightly other density. True when they are new.</summary>
        bool Allocate(Vector2 size)
        {
            int width = TexelsFor(size.X), height = TexelsFor(size.Y);
            if (rt.Exists() && Math.Abs(width - rt.Width) <= rt.Width / 5 && Math.Abs(height - rt.Height) <= rt.Height / 5)
                return false;
            RenderTarget.Reuse(ref rt, width, height, TextureFormat.Rg8).Name = "Planar shadow mask";
            RenderTarget.Reuse(ref rtStatic, width, height, TextureFormat.R8).Name = "Planar shadow mask (desk props)";
            RenderTarget.Reuse(ref rtSlow, width, height, TextureFormat.Rg8).Name = "Planar shadow mask (still casters)";
            var (softWidth, softHeight) = (NoPowerOfTwo(width / Coarser), NoPowerOfTwo(height / Coarser));
            RenderTarget.Reuse(ref soft, softWidth, softHeight, TextureFormat.Rgba8);
            RenderTarget.Reuse(ref softSpare, softWidth, softHeight, TextureFormat.Rgba8);
            return true;
        }

        void DrawLayer(string name, RenderTarget target, RenderTarget? below, List<Caster> casters, float length)
        {
            Gpu.SetTarget(target);
            if (below is null)
                Gpu.Clear(Colour.Clear, depth: false);
            else
                Gpu.Copy(below);

            inputs.Set(LookFeature.P1, length);
            float deviceTop = DeviceTop();
            foreach (var (renderer, submeshes, inDevice, towers) in casters)
            {
                if (!Live(renderer))
                    continue;
                // The mask knows no faint shadows, so what towers over the device mustn't throw any on it.
                inputs.Set(TopId, towers ? deviceTop : Sky);
                inputs.Set(CasterGId, inDevice ? 1 : 0);
                inputs.Set(LiesId, casters == props || inDevice || renderer.IsLowered ? 0 : 1);
                DrawCaster(renderer.Mesh!, submeshes, renderer.LocalToLit);
            }
            LookFeature.Done(name);
        }

        static float DeviceTop()
        {
            float top = LookScene.DeskTop;
            foreach (var caster in moving)
                top = caster.InDevice && Live(caster.Renderer) ? Math.Max(top, caster.Renderer.Bounds.Max.Y) : top;
            return top;
        }

        void DrawCaster(Mesh mesh, int submeshes, Matrix4x4 model)
        {
            int count = Math.Min(mesh.SubmeshCount, MostSubmeshes);
            if (BitOperations.PopCount((uint)submeshes) == mesh.SubmeshCount)
            {
                Gpu.Draw(mesh, mat, model, (int)LookPass.PlanarCaster, inputs);
                return;
            }
            for (int i = 0; i < count; i++)
            {
                if ((submeshes >> i & 1) != 0)
                    Gpu.Draw(mesh, mesh.SubmeshAt(i), mat, model, (int)LookPass.PlanarCaster, inputs);
            }
        }

        void Soften(RenderTarget mask)
        {
            Run(ShrinkPass, mask, soft!, Vector2.Zero);
            Run(BlurPass, soft!, softSpare!, Vector2.UnitX);
            Run(BlurPass, softSpare!, soft!, Vector2.UnitY);
            LookFeature.Done("Planar shadow mask: softened");

            void Run(int pass, Texture from, RenderTarget to, Vector2 direction)
            {
                softening.Set(LookFeature.SrcId, from);
                softening.Set(LookFeature.DirId, direction);
                Gpu.SetTarget(to);
                Gpu.Fill(softening, pass);
            }
        }

        void Publish(Vector4 rect)
        {
            Shader.Globals.Set(TexId, MaskNow);
            Shader.Globals.Set(SoftId, soft);
            Shader.Globals.Set(RectId, rect);
            Shader.Globals.Set(DeskYId, LookScene.DeskTop);
            Shader.Globals.Set(LenId, DeviceShadowLength);
            Shader.Globals.Set(OnId, 1);
        }
    }
}
