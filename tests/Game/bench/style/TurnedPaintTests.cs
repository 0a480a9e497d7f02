namespace GameTests;

/// <summary>What is painted, let go after a drag with the mouse.</summary>
public class TurnedPaintTests
{
    const float Far = 260;

    /// <summary>From below, where a corner in front would look like a telephone that has fallen over.</summary>
    [Theory]
    [InlineData(1, 60)]
    [InlineData(1, -60)]
    [InlineData(1, 130)]
    [InlineData(7, 130)]
    public void SeenFromBelowItTurnsOnToItsNextSideAndStandsUpright(int job, float across) => Rig.Run(1280, 800, () =>
    {
        var level = StyleBench.Open(job);
        Drag(new Vector2(0, -Far));
        Drag(new Vector2(0, -Far));
        SideInFront();
        var next = level.device.DirectionToLocal(level.world.cam.Node.Right) * -MathF.Sign(across);
        Drag(new Vector2(across, 0));
        Assert.InRange(Vector3.Dot(next, SideInFront()), 0.99f, 1.01f);

        Vector3 SideInFront()
        {
            var (top, toCamera) = (level.View.Top, level.ToCamera(level.device.Position));
            var way = level.device.DirectionToLocal(toCamera);
            Assert.InRange(Vector3.Dot(way, top), -0.85f, -0.6f);
            Assert.InRange(Vector3.Dot(level.device.DirectionToWorld(top), level.world.cam.Node.Right), -0.03f, 0.03f);
            var side = Maths.ProjectOnPlane(way, top).Normalised;
            Assert.InRange(View.WorldAxes.Max(axis => Vector3.Dot(axis, side)), 0.999f, 1.001f);
            return side;
        }
    });

    /// <summary>As a whale does whose last screws were turned in while it lay so: half a turn would leave it lying.</summary>
    [Fact]
    public void WhatLeansOverTooFarIsStoodUpToBePainted() => Rig.Run(1280, 800, () =>
    {
        var level = StyleBench.Open(7);
        level.Styling.TurnToSide("+x", 0.1f).Play();
        level.device.Rotation = Maths.AngleAxis(115, level.ToCamera(level.device.Position)) * level.device.Rotation;
        level.Styling.TurnToSide(level.Styling.FacingSide(), 0.1f).Play();
        Assert.InRange(Vector3.Dot(level.device.DirectionToWorld(level.View.Top), level.world.cam.Node.Up), 0.8f, 1.01f);
    });

    static void Drag(Vector2 way)
    {
        var from = new Vector2(160, 420) - way / 2;
        var hand = StyleBench.Grab(from);
        hand.Sweep(from + way, 30);
        hand.Release();
        Rig.Seconds(1.2);
    }
}
