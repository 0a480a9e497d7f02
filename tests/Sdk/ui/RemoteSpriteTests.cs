/*
 * Checks loading a sprite from an address against a small local server: equal requests share one
 * download, and whatever cannot become a picture is answered with null. Answers arrive while the
 * rig waits for workers, so each test waits for a count first.
 */
using Tarvik.UI;

namespace SdkTests;

public class RemoteSpriteTests
{
    [Fact]
    public void APictureIsFetchedOnce() => Rig.Run(() =>
    {
        using var server = new OneReply(200, new Texture(4, 2).EncodePng());
        var answers = new List<Sprite?>();
        CdnSpriteLoader.Load(server.Address, answers.Add, pixelsPerUnit: 50);
        CdnSpriteLoader.Load(server.Address, answers.Add);
        Rig.UntilWorkersDo(() => answers.Count == 2);
        CdnSpriteLoader.Load(server.Address, answers.Add);
        // The third load answers within the call. All three get the same sprite, made with the
        // first caller's 50 pixels per unit: 4 × 2 pixels become 8 × 4.
        Assert.Equal((3, 1, new Vector2(8, 4)), (answers.Count, answers.Distinct().Count(), answers[0]!.Size));
    });

    [Theory]
    [InlineData("missing")]
    [InlineData("no picture")]
    [InlineData("too wide")]
    [InlineData("too long")]
    [InlineData("no address")]
    public void WhatIsNoPictureIsAnsweredOnceWithNone(string wrong) => Rig.Run(() =>
    {
        byte[] body = wrong switch
        {
            "too wide" => new Texture(CdnSpriteLoader.LargestSide + 1, 1).EncodePng(),
            "too long" => new byte[CdnSpriteLoader.LargestFile + 1],
            _ => [1, 2, 3],
        };
        using var server = new OneReply(wrong == "missing" ? 404 : 200, body);
        string address = wrong == "no address" ? "file:///etc/passwd" : server.Address;
        var answers = new List<Sprite?>();
        CdnSpriteLoader.Load(address, answers.Add);
        CdnSpriteLoader.Load(address, wrong == "no address" ? null : answers.Add);
        Rig.UntilWorkersDo(() => answers.Count == (wrong == "no address" ? 1 : 2));
        // Further frames give a surplus answer the time to show up.
        Rig.Frames(3);
        Assert.All(answers, Assert.Null);
        // Loads that share a request log one failure between them, while a refused address is
        // logged for each call, even without a callback.
        Assert.Equal(wrong == "no address" ? 2 : 1, Rig.CountLogged("Load Sprite from link fail: "));
    });
}
