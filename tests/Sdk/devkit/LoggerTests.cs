/*
 * Checks that logged lines are framed in a colour tag and an AggregateException is logged as its
 * inner one; C# wants the symbol defined before other code.
 */
#define TARVIK_LOG_DEBUG

namespace SdkTests;

public class LoggerTests
{
    [Fact]
    public void WithTheBuildSwitchLinesAreFramedAndWrappersUnpacked() => Rig.Run(() =>
    {
        Rig.ExpectLog("<color=#067C48>");
        var cause = new IOException("disk");
        UtilLogger.Instance.Info("ready");
        UtilLogger.Instance.Error(new AggregateException(cause));
        Assert.Equal(
            [new(LogLevel.Info, "<color=#067C48> ready </color>"), new LogLine(LogLevel.Error, "<color=#067C48> disk </color>", cause)],
            Rig.Lines);
    });
}
