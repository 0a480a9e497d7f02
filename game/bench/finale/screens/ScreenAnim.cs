/*
 * Animates one screen texture from power-on to its lasting picture. The constructor chooses the
 * size and source, and Draw chooses by Time: Boot until boot seconds have passed, then the scene,
 * tube, bricks or still picture. Each of them paints into the shared PixelScreen, whose buffer
 * Draw then writes to tex. The caller drives it with Tick, may jump ahead with SkipBoot, reads
 * Emission for the glow and calls Dispose to destroy the texture.
 */
namespace Velmora.Bench;

/// <summary>
/// What a mended screen shows: static, a warm glow with a star, and then its picture come alive or a drawn scene. A game of bricks has a
/// liquid crystal, which neither crackles nor flares: a row of bricks runs up through its picture.
/// </summary>
public sealed class ScreenAnim : IDisposable
{
    /// <summary>Seconds between two frames.</summary>
    const float Step = 0.05f;
    const float StaticSeconds = 0.2f;

    static readonly float[] Flicker = [0.1f, 1.3f, 0.2f, 0.9f, 0.05f, 1.6f, 0.4f];
    static readonly Pixel Sky = (150, 205, 250), Crystal = (160, 170, 140);

    public readonly Texture tex;

    readonly string kind;
    readonly float boot;
    readonly PixelScreen screen;
    readonly Pixel[]? basePx;
    readonly ScreenScene? scene;
    readonly Random rng = new(7);
    float acc;

    /// <param name="png">The name of its picture. A drawn scene takes only the shape of it.</param>
    public ScreenAnim(string? kind, string? png, float boot)
    {
        (this.kind, this.boot) = (kind ?? "picture", MathF.Max(boot, Step));
        var picture = string.IsNullOrEmpty(png) ? null : DeviceScreens.ScreenTexture(png);
        scene = ScreenScene.For(this.kind);
        // A picture without a scene is sampled at half its width: 400 by 300 gives 200 by 150. The
        // height keeps the picture's shape, down to a least size.
        int w = scene?.Width ?? Math.Max(128, (picture?.Width ?? 0) / 2);
        int h = picture == null ? scene?.Height ?? 96
            : Math.Max(scene == null ? 32 : 24, Maths.RoundEven((double)w * picture.Height / picture.Width));
        screen = new PixelScreen(w, h);
        basePx = scene == null && picture != null ? Sampled(picture, w, h) : null;
        Blocks = this.kind == "bricks" && basePx != null ? new FallingBlocks(screen, basePx, rng) : null;
        tex = new Texture(w, h) { Name = "finale screen " + this.kind, Wrap = TextureWrap.Clamp };
        if (scene is { Blocky: true })
            tex.Filter = TextureFilter.Point;
        Draw();
    }

    public float Time { get; private set; }
    public FallingBlocks? Blocks { get; }

    /// <summary>How brightly the screen shines just now. A liquid crystal settles nearly unlit.</summary>
    public float Emission => kind == "bricks" ? 0.3f * Maths.Smooth(Time / boot) : Time < StaticSeconds ? Flicker[Math.Clamp((int)(30 * Time), 0, Flicker.Length - 1)]
        : Time < boot ? 1.9f - 0.8f * MathF.Min(1, WarmedUp)
        : Maths.Lerp(1.1f, kind == "face" ? 0.3f : 0.8f, (Time - boot) / 0.4f);

    /// <summary>
    /// Goes from 0 at the end of the static to 1 at boot; with boot = 1.2 it is 0.5 at 0.7 s.
    /// Emission falls with it from 1.9 to 1.1, where the settled branch takes over without a jump.
    /// </summary>
    float WarmedUp => (Time - StaticSeconds) / MathF.Max(0.01f, boot - StaticSeconds);

    public void Tick(float dt)
    {
        (Time, acc) = (Time + dt, acc + dt);
        if (acc < Step)
            return;
        // Whole steps that were missed are dropped, not drawn later: after 0.12 s there is one
        // frame, and 0.02 s stays in acc. Time keeps the full amount.
        acc %= Step;
        Draw();
    }

    public void SkipBoot()
    {
        Time = MathF.Max(Time, boot + Step);
        Draw();
    }

    public void Dispose() => tex.Destroy();

    static Pixel[] Sampled(Texture picture, int w, int h)
    {
        // The cast needs Pixel to stay four bytes in the order of the texture's own: R, G, B, A.
        var source = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, Pixel>(picture.Pixels);
        var pixels = new Pixel[w * h];
        for (int i = 0; i < pixels.Length; i++)
            pixels[i] = source[i / w * picture.Height / h * picture.Width + i % w * picture.Width / w] with { A = 255 };
        return pixels;
    }

    void Draw()
    {
        if (Time < boot)
            Boot();
        else if (scene != null)
            scene.Draw(screen, Time - boot);
        else if (kind == "crt")
            Crt(Time - boot);
        else if (kind == "bricks")
            Bricks();
        else
            Picture(Time - boot);
        tex.Write<Pixel>(screen.buf);
    }

    void Boot()
    {
        if (kind == "bricks")
        {
            Lay(Crystal);
            Blocks?.DrawRising(Time / boot);
            return;
        }
        if (Time < StaticSeconds)
        {
            foreach (ref var pixel in screen.buf.AsSpan())
            {
                int grey = 120 + rng.Next(135);
                pixel = (grey, grey, grey);
            }
            return;
        }
        // A scene has no basePx, so the glow fades to its Backdrop, and the scene itself starts at
        // boot.
        var (shown, after) = (Maths.Smooth((WarmedUp - 0.55f) / 0.45f), scene?.Backdrop ?? Sky);
        for (int i = 0; i < screen.buf.Length; i++)
            screen.buf[i] = Pixel.Mix((255, 252, 240), basePx?[i] ?? after, shown);
        // The sine peaks at WarmedUp 0.5 and eases to 0.95 at 0.6; the first factor holds 1 until
        // 0.7 and then falls to 0 at the end.
        if (kind != "face")
            Star(Maths.Clamp01((1 - WarmedUp) / 0.3f) * float.SinPi(Maths.Clamp01(WarmedUp / 0.6f) * 0.6f));
    }

    void Star(float swell)
    {
        int radius = Maths.RoundEven(swell * 1.15f * 0.22f * screen.h);
        for (int dy = -radius; dy <= radius; dy++)
        {
            for (int dx = -radius; dx <= radius; dx++)
            {
                var (far, aside) = (Math.Abs(dx) + Math.Abs(dy), Math.Min(Math.Abs(dx), Math.Abs(dy)));
                if (far <= 0.45f * radius || (far <= radius && aside <= MathF.Max(1, 0.28f * radius - 0.12f * far)))
                    screen.Px(screen.w / 2 + dx, screen.h / 2 + dy, far < 0.3f * radius ? (255, 120, 150) : (255, 196, 64));
            }
        }
    }

    void Lay(Pixel withoutPicture)
    {
        if (basePx == null)
            screen.Fill(withoutPicture);
        else
            basePx.CopyTo(screen.buf, 0);
    }

    /// <summary>A tube opens, and a bright band rolls down it.</summary>
    void Crt(float time)
    {
        Lay(Sky);
        screen.Scanlines(0.12f);
        int rolling = (int)(30 * time) % screen.h;
        for (int y = Math.Max(0, rolling - 2); y <= Math.Min(screen.h - 1, rolling + 2); y++)
            screen.TintRow(y, Pixel.White, 0.08f);
        // Comes last, because the dark rows must cover the picture, its scanlines and the band
        // alike.
        screen.CrtMask(time);
    }

    void Bricks()
    {
        Lay(Crystal);
        // Draw runs at most once a Step from Tick, so the game moves by that much and not by the
        // length of the caller's frame.
        Blocks?.Advance(Step);
        Blocks?.Draw();
    }

    /// <summary>Now and then a glint crosses it from the upper left.</summary>
    void Picture(float time)
    {
        Lay(Sky);
        float passed = time % 2.6f / 0.9f;
        for (int i = 0; i < screen.buf.Length && basePx != null && passed < 1; i++)
        {
            // The glint's middle goes from -0.15 to 1.15 of the slanting way across, so with a
            // half width of 0.06 it starts and ends outside the picture. It takes 0.9 s of every
            // 2.6 s.
            float apart = MathF.Abs((0.6f * (i / screen.w) + i % screen.w) / (0.6f * screen.h + screen.w) - 1.3f * passed + 0.15f);
            if (apart < 0.06f)
                screen.buf[i] = Pixel.Mix(screen.buf[i], Pixel.White, (0.06f - apart) / 0.06f * 0.35f);
        }
    }
}
