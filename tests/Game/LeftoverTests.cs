namespace GameTests;

public class LeftoverTests
{
    /// <summary>In a process of its own: here, whatever a run leaves behind would be there already, left by other tests.</summary>
    [Fact]
    public void ARunLeavesNoStateBehind()
    {
        var (exitCode, said) = RealProgram.Run(typeof(Leftovers.StaticState).Assembly, []);
        Assert.True(exitCode == 0, $"Forget these in App.Stopped, or say with [Lasts] why they may stay:\n{said}");
    }
}
