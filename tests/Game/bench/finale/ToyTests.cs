namespace GameTests;

public class ToyTests
{
    /// <summary>By where the middle of a part shows: a key, a bell's body, a lamp.</summary>
    [Theory]
    [InlineData("bellclock")]
    [InlineData("brickgame")]
    [InlineData("airfryer")]
    public void AFinishedDeviceAnswersEachTapAndEndsAsItWas(string key) => Rig.Run(() =>
    {
        var level = FinaleBench.Open(key);
        bool won = false;
        level.onWin = () => won = true;
        level.WinWithoutExploding();
        Rig.Until(() => won && !level.Finale.ShowingOff);
        Rig.Seconds(1);

        int answered = 0;
        foreach (var part in level.parts.FindAll(part => !part.screw))
        {
            var at = level.world.Project(Level.WorldBounds(part).Centre);
            if (level.Picking.DeviceHit(at.X, at.Y)?.part is not { screw: false } touched)
                continue;
            var (rest, device) = (touched.obj.LocalPosition, level.device.LocalPosition);
            level.Hands.Down(0, at.X, at.Y, Level.Now);
            level.Hands.Up(0, at.X, at.Y, Level.Now);
            float moved = 0;
            for (int frame = 0; frame < 120; frame++)
            {
                Rig.Frames();
                var (by, deviceBy) = (touched.obj.LocalPosition - rest, level.device.LocalPosition - device);
                moved = MathF.Max(moved, by.Length() + deviceBy.Length());
            }
            Assert.True(moved > 0, $"{touched} doesn't answer");
            Assert.Equal((rest, device), (touched.obj.LocalPosition, level.device.LocalPosition));
            answered++;
        }
        Assert.True(answered > 0);
        Assert.DoesNotContain(Rig.Lines, line => line.Level != LogLevel.Info && line.Text.StartsWith("[finale]"));
    });
}
