/*
 * Checks how a device's JSON record becomes a DeviceData, and how paint requests, poses and the
 * device's node are taken from it. Every test parses its record inline and compares what comes
 * out. Those that build nodes or put content on the Shelf do so inside Rig.Run.
 */
using Newtonsoft.Json;

namespace GameTests;

public class RecordTests
{
    [Fact]
    public void ARecordIsReadWithItsDefaultsAndMirrored() => Rig.Run(() =>
    {
        var device = DeviceData.Parse("""
            {"key":"a","BaseKey":"b","center":[1,2,3],"new":1,"game":{"parts":[{"id":"lid","out":[0,1,0]}]},
             "parts":[{"id":"lid","out":[1,0,0],"outDir":[9,9,9],"pos":[1,2],"wear":[{}]}]}
            """);
        var lid = device.parts[0];
        // BaseKey wins over key as the asset key, and the centre changes the sign of its x: 1
        // becomes -1.
        Assert.Equal(("b", "+y", new Vector3(-1, 2, 3)), (device.AssetKey, device.wearUp, device.CenterEngine));
        // A position of two numbers reads as zero, not as a half-filled vector. OutEngine comes
        // from "out"; the nines under "outDir" leave no trace.
        Assert.Equal((-Vector3.UnitX, Vector3.Zero, 1f, 0, 0.8f),
            (lid.OutEngine, lid.PosEngine, lid.scale, lid.after.Count, lid.wear![0].amount));
        // Live finds the part under game, whose "out" is [0,1,0], not the one in the record's own
        // list, and it minds the case of the id.
        Assert.Equal([0, 1, 0], device.Live("lid")!.outDir!);
        Assert.Null(device.Live("Lid"));
        Assert.ThrowsAny<JsonException>(() => DeviceData.Parse("{'radius':null}"));
    });

    [Theory]
    [InlineData("{}", "lid #ff0000 Red False", 2)]
    [InlineData("{'a':'text'}", "lid #ff0000 Red False", 2)]
    [InlineData("{'a':{'part':'gone','color':'#FF0000'}}", "lid #ff0000 Red True", 1)]
    [InlineData("{'a':{'part':'base','color':'#00FF00'}}", "base #00FF00 Green True", 1)]
    public void ThePaintPlanTurnsTheFirstRequestIntoAWholeOne(string plan, string first, int requests) => Rig.Run(() =>
    {
        // The plan is keyed by the device's key and must lie on the shelf before Parse, which
        // works it into the requests. A part that the device lacks falls back to lid. Green is
        // found in paints although the hex digits differ in case.
        Shelf.Put("Paint/paintplan.json", plan);
        var paint = DeviceData.Parse("""
            {'key':'a','parts':[{'id':'lid'},{'id':'base'}],
             'game':{'paint':[{'part':'lid','color':'#ff0000','nameEn':'Red'},{}],'paints':[{'color':'#00ff00','nameEn':'Green'}]}}
            """).game!.paint;
        Assert.Equal((first, requests), ($"{paint[0].part} {paint[0].color} {paint[0].nameEn} {paint[0].whole}", paint.Count));
    });

    /// <summary>
    /// startRot comes before startQuat, and startQuat before startTurnZ, but a startRot of three
    /// numbers is passed over. [0,0,3,3] is normalised to a quarter turn. A finishRot of zeros
    /// means no turn and still beats showFront, which by itself gives 180.
    /// </summary>
    [Theory]
    [InlineData("'startRot':[0,0,0,2],'game':{'startQuat':[1,0,0,0]},'finishRot':[0,0,0,0],'showFront':true", 0, 0, 0)]
    [InlineData("'startRot':[0,1,0],'game':{'startQuat':[0,0.7071,0,0.7071]},'startTurnZ':30,'showFront':true", -90, 0, 180)]
    [InlineData("'startTurnZ':90,'finishRot':[0,0,3,3]", 0, 90, 90)]
    public void TheFirstRotationGivenCounts(string record, float startY, float startZ, float finishZ)
    {
        var device = DeviceData.Parse($"{{{record}}}");
        Near.Equal(Maths.Euler(0, startY, startZ), DevicePose.StartRotation(device), 1);
        Near.Equal(Maths.Euler(0, 0, finishZ), DevicePose.FinishRotation(device));
    }

    [Fact]
    public void TheKeyNodeIsTheOneThatHoldsTheFirstPart() => Rig.Run(() =>
    {
        var top = new Node("radio");
        var inner = new Node("radio", top);
        _ = new Node("lid", inner);
        // Both nodes are called radio; the inner one wins because lid hangs directly below it. A
        // record without parts gives nothing to decide by, hence null.
        Assert.Same(inner, DevicePose.FindDevice(top, DeviceData.Parse("{'key':'radio','parts':[{'id':'lid'}]}")));
        Assert.Null(DevicePose.FindDevice(top, DeviceData.Parse("{'key':'radio'}")));
    });

    [Fact]
    public void AnEmptyEntryInTheJobCostsOnlyItself()
    {
        // The null entry must neither stop the search for lid behind it nor throw when an id is
        // not found.
        var device = DeviceData.Parse("{'game':{'parts':[null,{'id':'lid','broken':true}]}}");
        Assert.True(device.Live("lid")!.broken && device.Live("base") == null);
    }
}
