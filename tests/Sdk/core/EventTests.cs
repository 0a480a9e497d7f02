/*
 * Checks the two static message buses: GameEvent, which calls all listeners of a name, and
 * GameRequest, which asks a single responder for a value. Each payload type has its own
 * registrations. Errors in listeners and responders are logged instead of reaching the caller, so
 * the tests read Rig.Lines to see them. Rig.Restart clears both buses.
 */
namespace SdkTests;

public class EventTests
{
    [Fact]
    public void AnEmissionWalksItsSnapshotAndSurvivesAListenersError() => Rig.Run(() =>
    {
        var heard = new List<string>();
        void Leaver() => heard.Add("leaver");
        void Joiner() => heard.Add("joiner");
        // Changes the list while it is being walked, and then throws. The first emission still
        // reaches Leaver and not Joiner, as it walks the list as it was; the second reaches Joiner
        // alone.
        void Meddler()
        {
            GameEvent.Unregister("x", Meddler);
            GameEvent.Unregister("x", Leaver);
            GameEvent.Register("x", Joiner);
            throw new InvalidOperationException("boom");
        }
        GameEvent.Register("x", Meddler);
        GameEvent.Register("x", Leaver);

        Rig.ExpectLog("Exception thrown while invoking event 'x': System.InvalidOperationException: boom");
        GameEvent.Emit("x");
        Assert.Equal(["leaver"], heard);
        GameEvent.Emit("x");
        Assert.Equal(["leaver", "joiner"], heard);
    });

    [Fact]
    public void EachPayloadTypeIsABusOfItsOwnAndMisuseIsOnlyWarnedOf() => Rig.Run(() =>
    {
        var heard = new List<string>();
        GameEvent<string>.Register("x", heard.Add);
        // Each heard.Add makes a new delegate, but delegates with the same target and method are
        // equal, so this one is refused as a duplicate.
        GameEvent<string>.Register("x", heard.Add);
        GameEvent.Emit("x");
        GameEvent<object>.Emit("x", "other type");
        GameEvent<string>.Emit("X", "other case");
        GameEvent<string>.Emit("x", "once");
        Assert.Equal(["once"], heard);

        GameEvent<string>.Unregister("x", heard.Add);
        GameEvent<string>.Unregister("x", heard.Add);
        // No warning comes for x, which has had a listener, though none is left; y never had one
        // and is warned of. Emitting to nobody is silent too.
        GameEvent<string>.UnregisterAll("x");
        GameEvent<string>.UnregisterAll("y");
        Assert.Equal(
        [
            "This action has already registered for this event",
            "This event: x doesn't contain this action!",
            "This event: y has no register yet!",
        ], Rig.Lines.Select(line => line.Text));
    });

    [Fact]
    public void TheFirstResponderStaysAndAFailureGivesTheDefault() => Rig.Run(() =>
    {
        GameRequest<int>.Register("q", () => 1);
        GameRequest<int>.Register("q", () => 2);
        Assert.Equal(1, GameRequest<int>.Request("q"));
        // No bool responder exists, as the one for int is on another bus, so the default comes
        // back with a warning.
        Assert.False(GameRequest<bool>.Request("q"));

        GameRequest<int>.Unregister("q");
        // The name is free again after Unregister; without it the first responder would stay.
        GameRequest<int>.Register("q", () => throw new IOException("m"));
        GameRequest<string, int>.Register("q", text => text == "" ? throw new IOException("m") : text.Length);
        Assert.Equal(0, GameRequest<int>.Request("q"));
        Assert.Equal(3, GameRequest<string, int>.Request("q", "abc"));
        Assert.Equal(0, GameRequest<string, int>.Request("q", ""));

        Rig.ExpectLog("Error invoking responder for [q]: m");
        // A failing responder is logged as an error on the bus without an argument, but as a
        // warning on the one with an argument.
        Assert.Equal(
        [
            new(LogLevel.Warning, "Request [q] already has a responder registered."),
            new(LogLevel.Warning, "No responder registered for request [q]."),
            new(LogLevel.Error, "Error invoking responder for [q]: m"),
            new LogLine(LogLevel.Warning, "Error invoking responder for [q]: m"),
        ], Rig.Lines);
    });

    [Fact]
    public void RegistrationsEndWithTheRun() => Rig.Run(() =>
    {
        // If this listener outlived the restart, its throw would be logged by the later Emit.
        GameEvent<int>.Register("x", _ => throw new InvalidOperationException("left over"));
        GameRequest<int>.Register("q", () => 1);
        Rig.Restart();
        GameEvent<int>.Emit("x", 1);
        Assert.False(GameRequest<int>.HasResponder("q"));
    });
}
