/*
 * Checks the scene tree: how poses combine, how nodes are searched, moved, cloned and destroyed,
 * and what components hear of it. Spy is the component used for this: it writes the calls it gets
 * into a list, and its order and tick action let a test put a fault or a destruction at a chosen
 * point of the frame. Ticks come only as Rig.Frames is called, so a test decides what happens
 * between them.
 */
namespace EngineTests;

public class NodeTests
{
    [Fact]
    public void AChildFollowsAnUnevenlyScaledTurnedParent() => Rig.Run(() =>
    {
        var parent = new Node { LocalPosition = new Vector3(1, 2, 3), LocalRotation = Maths.Euler(0, 90, 0), LocalScale = new Vector3(2, 3, 4) };
        var child = new Node("child", new Node("between", parent)) { LocalPosition = Vector3.One };
        // Local (1, 1, 1) is scaled to (2, 3, 4), turned to (4, 3, -2) and moved to (5, 5, 1).
        Near.Equal(new Vector3(5, 5, 1), child.Position);
        Near.Equal(new Vector3(2, 3, 4), child.WorldScale);
        Near.Equal(Vector3.Right, child.Forward);

        // The parent moves after the child's pose was read, so a pose kept from before would show
        // here.
        parent.LocalPosition = Vector3.Zero;
        Near.Equal(Vector3.Zero, child.PointToLocal(new Vector3(4, 3, -2)));
    });

    [Fact]
    public void ANewParentKeepsLocalValuesOrTheWorldPose() => Rig.Run(() =>
    {
        var parent = new Node { LocalPosition = Vector3.Up, LocalRotation = Maths.Euler(20, 50, 10), LocalScale = new Vector3(2) };
        var node = new Node { LocalPosition = Vector3.Right, LocalRotation = Maths.Euler(70, 0, 5), LocalScale = new Vector3(1, -2, 3) };
        var corner = node.PointToWorld(Vector3.One);

        node.SetParent(parent, keepWorldPose: true);
        Near.Equal(corner, node.PointToWorld(Vector3.One));
        // Keeping the world pose halved the local scale under a parent of scale 2. Without that
        // option the local values stay, so they now become the world scale.
        node.SetParent(null);
        Near.Equal(new Vector3(0.5f, -1, 1.5f), node.WorldScale);
        Assert.Throws<InvalidOperationException>(() => parent.SetParent(new Node("", parent)));
    });

    [Fact]
    public void SearchesGoDepthFirstAndThroughInactiveNodes() => Rig.Run(() =>
    {
        var root = new Node("root");
        var deep = new Node("screw", new Node("lid", root) { Active = false });
        var direct = new Node("screw", root);
        deep.Add(new Spy([]));

        // lid stands before the other screw among the children, so the search goes down into it
        // first, inactive or not.
        Assert.Same(deep, root.FindDeep("screw"));
        Assert.Same(direct, root.Find("screw"));
        Assert.Same(deep, Scene.Find("root/lid/screw"));
        Assert.Empty(root.AllUnder<Spy>());
        Assert.Single(root.AllUnder<Spy>(inactiveToo: true));
        direct.SiblingIndex = 0;
        Assert.Same(direct, root.FindDeep("screw"));
    });

    [Fact]
    public void AComponentHearsItsWholeLifeInOrder() => Rig.Run(() =>
    {
        var heard = new List<string>();
        var parent = new Node();
        new Node("", parent).Add(new Spy(heard));
        Rig.Frames();
        parent.Active = false;
        Rig.Frames();
        App.SetFocus(false);
        parent.Active = true;
        parent.Destroy();
        Rig.Frames(2);

        // An inactive node gets no ticks but still hears of focus. Destroy lets the tick and late
        // tick of the frame run before disabled and destroyed, and started comes once, not again
        // after the second enabling.
        Assert.Equal("created enabled started tick late disabled focus enabled tick late disabled destroyed", string.Join(' ', heard));
    });

    [Fact]
    public void TicksFollowTheOrderAndGoOnAfterAFault() => Rig.Run(() =>
    {
        var ticked = new List<int>();
        // The exception is thrown before Add is reached, so order 0 leaves no number. The others
        // tick in both frames, and the fault is logged once.
        foreach (int order in new[] { 5, -3, 0 })
            new Node().Add(new Spy([], order, () => ticked.Add(order == 0 ? throw new FormatException("broken spring") : order)));
        Rig.Frames(2);

        Assert.Equal([-3, 5, -3, 5], ticked);
        Rig.ExpectLog("broken spring");
        Assert.Equal(1, Rig.CountLogged("broken spring"));
    });

    [Fact]
    public void ADestroyedNodeReadsAsGoneAndTakesNothing() => Rig.Run(() =>
    {
        var parent = new Node("parent");
        var child = new Node("child", parent);
        var heard = new List<string>();
        var spy = child.Add(new Spy(heard));
        // Order -1 ticks ahead of the child's 0, so the parent goes in the middle of the frame and
        // the child's turn has to be skipped.
        new Node().Add(new Spy([], -1, parent.DestroyNow));
        Rig.Frames();

        Assert.DoesNotContain("tick", heard);
        Assert.False(child.Exists() || spy.Exists() || child.Active);
        Assert.Null(child.Get<Spy>());
        Assert.Null(Scene.Find("child"));
        // What is added to a destroyed node is not alive either, and setting its position or
        // parent neither throws nor takes effect on Parent.
        Assert.False(new Node("late", parent).Alive);
        Assert.False(child.Add(new Spy([])).Alive);
        child.Position = Vector3.One;
        child.SetParent(new Node());
        Assert.Null(child.Parent);
    });

    [Fact]
    public void ACloneIsATreeOfItsOwn() => Rig.Run(() =>
    {
        var template = new Node("device") { Active = false };
        var spy = new Node("lid", template) { LocalPosition = Vector3.Up, Layer = 7 }.Add(new Spy([]));

        var lid = template.Clone().Find("lid")!;
        // Destroying the template before the copy is looked at shows that the copy does not depend
        // on its nodes.
        template.DestroyNow();
        lid.Parent!.Active = true;

        Assert.Equal((Vector3.Up, 7), (lid.Position, lid.Layer));
        Assert.True(lid.Get<Spy>() is { Active: true } copy && copy.Node == lid && copy.Id != spy.Id);
    });

    [Fact]
    public void AnIdleFrameAllocatesNothing() => Rig.Run(() =>
    {
        // A null list keeps the spy from allocating by growing one. Two handlers are added because
        // going through them with GetInvocationList would allocate an array.
        new Node().Add(new Spy(null));
        App.BeforeDraw += () => { };
        App.BeforeDraw += () => { };
        Rig.Frames(2);

        long before = GC.GetAllocatedBytesForCurrentThread();
        Rig.Frames(10);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    });

    sealed class Spy(List<string>? heard, int order = 0, Action? tick = null) : Component
    {
        public override int Order => order;

        protected override void OnCreated() => heard?.Add("created");
        protected override void OnEnabled() => heard?.Add("enabled");
        protected override void OnDisabled() => heard?.Add("disabled");
        protected override void OnDestroyed() => heard?.Add("destroyed");
        protected internal override void OnStarted() => heard?.Add("started");
        protected internal override void OnLateTick() => heard?.Add("late");
        protected internal override void OnFocus(bool focused) => heard?.Add("focus");

        protected internal override void OnTick()
        {
            // The entry is written before the action runs, so a tick that throws or destroys has
            // still been noted.
            heard?.Add("tick");
            tick?.Invoke();
        }
    }
}
