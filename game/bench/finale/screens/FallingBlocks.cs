/*
 * Plays a falling-block game by itself and paints it into the cells of a picture. The owner calls
 * Advance with the time passed and Draw to paint the cells. The well holds only settled blocks;
 * the falling piece is kept apart until StepBricks finds that it can't go lower, writes it in and
 * calls NewPiece. A full row is marked in flashRow, -1 for none, and play waits until it has
 * flashed and gone.
 */
namespace Velmora.Bench;

/// <summary>A game that plays itself in the well that is printed on a handheld's picture.</summary>
public sealed class FallingBlocks
{
    public const int Cols = 10, Rows = 20;

    /// <summary>The picture's layout, in units of which it has 256 by 275.</summary>
    public const float SrcW = 256, SrcH = 275, Cell0 = 12, Pitch = 12.67f, CellPx = 10;

    static readonly (int x, int y)[][] Pieces =
    [
        [(0, 0), (1, 0), (0, 1), (1, 1)], [(0, 0), (1, 0), (2, 0), (1, 1)], [(0, 0), (0, 1), (0, 2), (1, 2)],
        [(0, 0), (1, 0), (2, 0), (3, 0)], [(0, 0), (1, 0), (1, 1), (2, 1)],
    ];

    /// <summary>Row by row from the top.</summary>
    public readonly bool[] well = new bool[Cols * Rows];

    readonly PixelScreen screen;
    readonly Random rng;
    readonly Pixel cellOn, cellOff;
    int pieceKind, pieceRot, pieceX, pieceY, aimX, flashRow = -1;
    float fallAcc, flashT;

    public FallingBlocks(PixelScreen screen, Pixel[] picture, Random rng)
    {
        (this.screen, this.rng) = (screen, rng);
        // These points are the middles of two cells, the second of the bottom row and the first of
        // the top one, so the colours come from the picture itself. It must have the screen's
        // size.
        var (dark, light) = (SrcPx(29.67f, 257.73f), SrcPx(17, 17));
        if (light.Lum < dark.Lum)
            (dark, light) = (light, dark);
        (cellOn, cellOff) = (Pixel.Mix(dark, (10, 14, 10), 0.5f), light);

        var dice = new Random(11);
        // The chance of a block grows from 27 percent in row 15 to 95 in row 19. One column in
        // each row stays empty, so no row starts out full.
        for (int cell = 15 * Cols; cell < well.Length; cell++)
            well[cell] = dice.Next(100) < 17 * (cell / Cols) - 228 && cell % Cols != 3 * (cell / Cols) % Cols;
        NewPiece();

        Pixel SrcPx(float x, float y) => picture[Math.Min(Down(y), screen.h - 1) * screen.w + Math.Min(Across(x), screen.w - 1)];
    }

    /// <summary>Rows cleared.</summary>
    public int score { get; private set; }

    public void Advance(float dt)
    {
        fallAcc += dt;
        if (flashRow >= 0 && (flashT += dt) > 0.36f)
        {
            // Everything above the full row moves down by one, over the row itself, and the top
            // row is then emptied.
            Array.Copy(well, 0, well, Cols, flashRow * Cols);
            Array.Clear(well, 0, Cols);
            (flashRow, score) = (-1, score + 1);
        }
        // Time goes on adding up during a flash, so the next step follows as soon as it ends. A
        // call makes one step at most.
        if (flashRow >= 0 || fallAcc < 0.16f)
            return;
        fallAcc = 0;
        StepBricks();
    }

    public void Draw()
    {
        // The flashing row is full, so the comparison turns its blocks off and on, starting with
        // off.
        for (int cell = 0; cell < well.Length; cell++)
            DrawCell(cell % Cols, cell / Cols, well[cell] != (cell / Cols == flashRow && (int)(12 * flashT) % 2 == 0));
        for (int i = 0; i < 4; i++)
        {
            if (Block(i, pieceX, pieceY) is (var x, >= 0 and var y))
                DrawCell(x, y, on: true);
        }
    }

    /// <summary>Over the picture, a full row of bricks on its way from the bottom to the top, with a soft trail.</summary>
    /// <param name="way">From 0 to 1.</param>
    public void DrawRising(float way)
    {
        const float Trail = 5;
        // The front runs from 20 to -5, so the trail has left the top by the end. At 0.4 it is at
        // row 10, and rows 10 to 14 fade into the pixels now on the screen.
        float front = Rows - way * (Rows + Trail);
        for (int cell = 0; cell < well.Length; cell++)
        {
            var (x, y) = (cell % Cols, cell / Cols);
            if (y >= front && y < front + Trail)
                FillCell(x, y, Pixel.Mix(cellOn, screen.buf[Down(Middle(y)) * screen.w + Across(Middle(x))], (y - front) / Trail));
        }

        static float Middle(int place) => Cell0 + Pitch * place + CellPx / 2;
    }

    void DrawCell(int x, int y, bool on) => FillCell(x, y, on ? cellOn : cellOff);

    void FillCell(int x, int y, Pixel colour)
    {
        int side = Math.Max(3, Across(CellPx));
        screen.Rect(Across(Cell0 + Pitch * x), Down(Cell0 + Pitch * y), side, side, colour);
    }

    int Across(float x) => Maths.RoundEven(x * screen.w / SrcW);

    int Down(float y) => Maths.RoundEven(y * screen.h / SrcH);

    /// <summary>It is steered to the column where the pile is lowest.</summary>
    void NewPiece()
    {
        (pieceKind, pieceRot, pieceX, pieceY, aimX) = (rng.Next(5), rng.Next(2), 3 + rng.Next(3), -1, 0);
        // A larger Top means a lower pile, and a tie keeps the column further left. Walls or
        // blocks may stop the piece short: a flat bar gets no further than column 6.
        for (int column = 1; column < 8; column++)
            aimX = Top(column) > Top(aimX) ? column : aimX;
    }

    int Top(int column)
    {
        int row = 0;
        while (row < Rows && !well[row * Cols + column])
            row++;
        return row;
    }

    (int x, int y) Block(int i, int x, int y)
    {
        var (a, b) = Pieces[pieceKind][i];
        // Swapping the two offsets turns a lying shape into a standing one.
        return pieceRot == 0 ? (x + a, y + b) : (x + b, y + a);
    }

    bool Fits(int atX, int atY)
    {
        for (int i = 0; i < 4; i++)
        {
            var (x, y) = Block(i, atX, atY);
            // Places above the well count as free, since a piece starts at row -1, but the side
            // walls hold there too.
            if (x is < 0 or >= Cols || y >= Rows || (y >= 0 && well[y * Cols + x]))
                return false;
        }
        return true;
    }

    void StepBricks()
    {
        // One column towards the aim at each step, before the drop is tried.
        if (Fits(pieceX + Math.Sign(aimX - pieceX), pieceY))
            pieceX += Math.Sign(aimX - pieceX);
        if (Fits(pieceX, pieceY + 1))
        {
            pieceY++;
            return;
        }

        // Every shape has a block in its top row, so this one sticks out of the well: the game starts over.
        if (pieceY < 0)
            Array.Clear(well);
        for (int i = 0; i < 4 && pieceY >= 0; i++)
        {
            var (x, y) = Block(i, pieceX, pieceY);
            well[y * Cols + x] = true;
        }
        for (int row = 0; row < Rows; row++)
        {
            // If several rows are full the lowest is kept; another is found when the next piece
            // lands.
            if (!well.AsSpan(row * Cols, Cols).Contains(false))
                (flashRow, flashT) = (row, 0);
        }
        NewPiece();
    }
}
