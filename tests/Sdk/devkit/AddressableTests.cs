/*
 * Checks how AddressableHelper shares, counts, retries and releases loads, and how it hands out
 * instances of a prefab. AssetLoader.Source is replaced by a local function, so each test decides
 * what an address yields and can count the calls.
 */
namespace SdkTests;

public class AddressableTests
{
    sealed class Bell : Component;

    [Fact]
    public void LoadsAreSharedCountedAndTriedAgain() => Rig.Run(() =>
    {
        int loads = 0, failures = 0;
        AssetLoader.Source = (address, _) =>
        {
            loads++;
            // The text is as long as the number of calls so far, so a result shows which load made
            // it.
            return address == "thing" && failures-- <= 0 ? new string('x', loads) : null;
        };
        var first = AddressableHelper.Load<string>(" thing ");
        var second = AddressableHelper.Load<string>("thing");
        Assert.Null(Wait(first));
        // Both requests share one load, so the second gets the null that the spaced address led
        // to. That null is not kept: the next request loads again.
        Assert.Null(Wait(second));

        (loads, failures) = (0, 2);
        first = AddressableHelper.Load<string>("thing");
        second = AddressableHelper.Load<string>("thing ");
        // Two failures and a success on the third call give "xxx", one load for both requests.
        Assert.Equal(("xxx", "xxx", 3), (Wait(first), Wait(second), loads));
        Assert.Equal("xxx", Wait(AddressableHelper.Load<string>("thing")));

        // Three loads were handed out, so only the third release lets the text go and makes the
        // next request load anew.
        for (int user = 0; user < 3; user++)
            AddressableHelper.Release<string>("thing");
        Assert.Equal("xxxx", Wait(AddressableHelper.Load<string>("thing")));
        AddressableHelper.Release<string>("thing");
        AddressableHelper.Release<string>("thing");
        Assert.Equal(1, Rig.CountLogged("đã được release"));

        AddressableHelper.PreloadDataAsset<string>("thing");
        Assert.Equal("xxxxx", Wait(AddressableHelper.Load<string>("thing")));
        // The preload and the request after it cost one load between them.
        Assert.Equal(5, loads);
    });

    [Fact]
    public void ATemplateHasOneInstanceThatAllShare() => Rig.Run(() =>
    {
        var template = new Node("bell");
        template.Add<Bell>();
        AssetLoader.Source = (_, _) => template;
        var reference = new AssetReference("bell");

        var bell = Wait(AddressableHelper.LoadPrefab<Bell>("bell"))!;
        Assert.NotSame(template, bell.Node);
        Assert.Same(bell, Wait(AddressableHelper.LoadPrefabByReference<Bell>(reference)));
        Assert.NotSame(bell, Wait(AddressableHelper.LoadPrefab<Bell>("bell", reuseCachedInstance: false)));

        bell.Node.DestroyNow();
        // A destroyed instance is not handed out again; a new one takes its place.
        var next = Wait(AddressableHelper.LoadPrefab<Bell>("bell"))!;
        Assert.True(next.Node.Alive);
    });

    static T Wait<T>(Task<T> task)
    {
        Rig.UntilWorkersDo(() => task.IsCompleted);
        return task.GetAwaiter().GetResult();
    }
}
