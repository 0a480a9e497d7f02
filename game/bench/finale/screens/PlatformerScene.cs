/*
 * Draws a side-scrolling scene from the time t alone, except for the coins already taken, which it
 * remembers in a set. Draw paints back to front: sky and hills, platforms with coins, ground,
 * hero, and last the counter and marks along the top. The hero keeps his column while the world
 * moves left past him. Platform also tests for the pickup, so it needs the hero's height before he
 * is drawn.
 */
namespace Velmora.Bench;

/// <summary>A little hero runs and jumps through the hills, and gathers coins.</summary>
public sealed class PlatformerScene() : ScreenScene(96, blocky: true)
{
    const int HeroX = 24, Period = 120;

    static readonly (int x, int height, int width)[] Platforms = [(14, 20, 18), (54, 30, 20), (90, 22, 14)];
    static readonly Pixel Gold = (255, 200, 30), Gleam = (255, 246, 180);

    readonly HashSet<int> taken = [];

    public override void Draw(PixelScreen s, float t)
    {
        var (scroll, ground, jump) = (18 * t, s.h - 14, t % 0.9f / 0.9f);
        // The hero is 8 high, so 22 from the bottom stands him on the ground, which is 14 high;
        // the sine lifts him by up to 24 pixels in each 0.9 s.
        int heroY = s.h - 22 - Round(24 * float.SinPi(jump));
        Land(s, t, scroll, ground);
        // The neighbouring periods are tried as well, and Platform drops what is off the screen.
        // Ids must differ between coins: 32 * n + 4 * k + coin gives 41 for n = 1, k = 2, coin =
        // 1.
        for (int n = (int)(scroll / Period) - 1; n <= (int)(scroll / Period) + 1; n++)
        {
            for (int k = 0; k < Platforms.Length; k++)
                Platform(s, t, Round(Platforms[k].x + Period * n - scroll), ground - Platforms[k].height,
                    Platforms[k].width, 32 * n + 4 * k, heroY);
        }
        Ground(s, Round(scroll), ground);
        Hero(s, heroY, jump is > 0.06f and < 0.94f ? 1 : (int)(12 * t) % 2);

        s.Rect(2, 2, 4, 5, Gold);
        s.Px(3, 3, Gleam);
        s.Number(8, 2, taken.Count, 3, (30, 50, 110));
        Pixel red = (255, 60, 90);
        for (int x = s.w - 19; x <= s.w - 7; x += 6)
            s.Sprite8([0x50, 0xF8, 0xF8, 0x70, 0x20], x, 2, red);
    }

    static void Land(PixelScreen s, float t, float scroll, int ground)
    {
        for (int y = 0; y < ground; y++)
            s.Row(y).Fill(Pixel.Mix(Pixel.Mix((70, 160, 255), (170, 225, 255), (float)y / ground), Pixel.White, y % 6 == 2 ? 0.18f : 0));
        Pixel sun = (255, 226, 90);
        s.Rect(s.w - 22, 9, 7, 7, sun);
        s.Rect(s.w - 21, 8, 5, 9, sun);
        s.Rect(s.w - 23, 10, 9, 5, sun);
        Cloud(10, 14);
        Cloud(60, 21);
        for (int x = 0; x < s.w; x++)
        {
            // The hills pass at 0.35 of the ground's speed, which makes them look far off.
            float along = (0.35f * scroll + x) / 12;
            int height = Round(7 + 5 * MathF.Sin(along) + 2 * MathF.Sin(2.3f * along));
            s.Rect(x, ground - height, 1, height, (80, 190, 90));
            s.Px(x, ground - height, (120, 220, 110));
        }

        void Cloud(int from, int y)
        {
            int x = PixelScreen.Mod(Round(from - 4 * t), s.w + 24);
            s.Rect(x - 12, y, 14, 4, Pixel.White);
            s.Rect(x - 9, y - 2, 7, 3, Pixel.White);
            s.Rect(x - 11, y + 4, 12, 1, (205, 228, 252));
        }
    }

    void Platform(PixelScreen s, float t, int x, int y, int width, int firstCoin, int heroY)
    {
        if (x > s.w || x + width < 0)
            return;
        s.Rect(x, y, width, 4, (222, 120, 50));
        s.Rect(x, y, width, 1, (255, 180, 100));
        s.Rect(x, y + 3, width, 1, (160, 80, 36));
        for (int coin = 0; coin < 3; coin++)
        {
            var (left, top) = (x + 1 + 6 * coin, y - 7 + Round(1.2f * MathF.Sin(6 * t + coin)));
            // The box has a pixel of slack on the left, above and below. The set ignores a coin
            // that is touched again in a later frame, so each counts once.
            if (left is >= HeroX - 4 and <= HeroX + 7 && top < heroY + 9 && top + 4 > heroY - 1)
                taken.Add(firstCoin + coin);
            if (taken.Contains(firstCoin + coin))
                continue;
            int edgeOn = (int)(8 * t + coin) % 4 == 0 ? 1 : 0;
            s.Rect(left + edgeOn, top, 4 - 2 * edgeOn, 4, Gold);
            s.Px(left + 1, top + 1, Gleam);
        }
    }

    static void Ground(PixelScreen s, int scroll, int ground)
    {
        for (int y = ground; y < s.h; y++)
        {
            for (int x = 0; x < s.w; x++)
            {
                int u = (x + scroll) % 64;
                // Stripes four pixels wide; the comparison with the top row swaps their two greens
                // there. From the fourth row down comes soil with specks.
                s.Px(x, y, y >= ground + 3 ? (13 * y + 7 * u) % 19 == 0 ? (130, 70, 30) : (196, 120, 56)
                    : (u & 4) == 0 != (y == ground) ? (46, 160, 50) : (70, 200, 60));
            }
        }
    }

    static void Hero(PixelScreen s, int y, int stride)
    {
        s.Rect(HeroX, y, 8, 8, (140, 70, 230));
        s.Rect(HeroX, y, 8, 1, (190, 140, 255));
        s.Rect(HeroX + 4, y + 2, 3, 3, Pixel.White);
        s.Px(HeroX + 6, y + 3, (20, 16, 50));
        s.Rect(HeroX + 1 + stride, y + 8, 2, 1, (80, 36, 150));
        s.Rect(HeroX + 5 - stride, y + 8, 2, 1, (80, 36, 150));
    }
}
