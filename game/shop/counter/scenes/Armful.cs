namespace Velmora.Shop;

/// <summary>What a customer carries out of the shop. It goes behind the door's frame as they do.</summary>
sealed class Armful
{
    readonly Cut bearer;
    readonly Node arms;
    readonly List<(Node Thing, Node? Home)> things;
    readonly Bounds box;
    readonly float eye, nearer;

    /// <param name="eye">The viewer's.</param>
    /// <param name="things">As they lie in the bearer's arms.</param>
    public Armful(Cut bearer, Vector3 eye, Node root, params Node[] things)
    {
        (this.bearer, arms, this.things) = (bearer, new Node("armful", root), [.. things.Select(thing => (thing, thing.Parent))]);
        foreach (var thing in things)
            thing.SetParent(arms, keepWorldPose: true);
        box = Showpiece.Shape(arms);
        (this.eye, nearer) = (eye.X, (eye.Z - box.Centre.Z) / (eye.Z - bearer.stand.Z));
    }

    /// <summary>
    /// Nothing cuts a solid thing off at the frame: it gets narrower there, which nobody can tell at a walk. It is nearer to the viewer than its
    /// bearer, and passes the frame with them all the same.
    /// </summary>
    public void Follow()
    {
        if (!arms.Alive)
            return;
        var walked = (bearer.T.Position - bearer.stand) * nearer;
        float jamb = float.Lerp(eye, bearer.Jamb, nearer);
        float shown = Maths.Clamp01((box.Max.X + walked.X - jamb) / MathF.Max(box.Size.X, 0.001f));
        arms.Active = shown > 0;
        arms.LocalScale = new Vector3(MathF.Max(shown, 0.001f), 1, 1);
        arms.Position = walked + Vector3.UnitX * (1 - shown) * box.Max.X;
    }

    public void Hide() => arms.IfAlive()?.Active = false;

    /// <summary>Everything belongs where it did before, wherever it lies.</summary>
    public void PutDown()
    {
        foreach (var (thing, home) in things)
            thing.SetParent(home);
        Level.Kill(arms);
    }
}
