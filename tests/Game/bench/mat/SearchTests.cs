/*
 * Steps async searches by hand with GoOn, or runs them to their end with Finish, and checks the
 * steps, the results and what a failure leaves behind.
 */
namespace GameTests;

/// <summary>Searches that run a step at a time.</summary>
public class SearchTests
{
    [Fact]
    public void ASearchRunsOnlyWhenItIsToldToAndAwaitsOthersForWhatTheyFind()
    {
        int begun = 0;
        var search = Sum(2);
        Assert.Equal(0, begun);
        // Steps of the inner search come out through the outer one: two for each of the two
        // awaited, then null at the end. The results 1 and 2 add up to 3.
        Assert.Equal([SearchStep.Long, SearchStep.Short, SearchStep.Long, SearchStep.Short, null], Enumerable.Range(0, 5).Select(_ => search.GoOn()));
        Assert.Equal((true, 3, 2), (search.Done, search.Found, begun));
        Assert.Equal(10, Sum(4).Finish());

        async Search<int> Sum(int count)
        {
            int sum = 0;
            for (int i = 1; i <= count; i++)
                sum += await Found(i);
            return sum;
        }

        async Search<int> Found(int what)
        {
            begun++;
            await SearchStep.Long;
            await SearchStep.Short;
            return what;
        }
    }

    [Fact]
    public void ASearchThatFailsHasFoundNothingAndTheOneThatAwaitsItGoesOn() => Rig.Run(() =>
    {
        // The failure is logged and arrives as null, which the outer search turns into "none".
        Assert.Equal("none", Outer().Finish());
        Rig.ExpectLog("[mat] a search failed");

        static async Search<string> Outer() => await Failing() ?? "none";

        static async Search<string?> Failing()
        {
            await SearchStep.Short;
            throw new InvalidOperationException("on purpose");
        }
    });
}
