/*
 * Runs the stroke test of HandRubbingTests on jobs and ids listed in STROKES, as in "1 wheel,2
 * wheel", or on "1 wheel" if unset.
 */
namespace GameTests;
public class TempStrokes
{
    public static TheoryData<int, string> All()
    {
        var data = new TheoryData<int, string>();
        foreach (string each in (Environment.GetEnvironmentVariable("STROKES") ?? "1 wheel").Split(','))
            data.Add(int.Parse(each.Split(' ')[0]), each.Split(' ')[1]);
        return data;
    }
    [Theory]
    [MemberData(nameof(All))]
    public void Count(int job, string id) => new HandRubbingTests().APartTakesSeveralStrokes(job, id, 99, 120);
}
