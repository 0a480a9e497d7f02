namespace Velmora.Gameplay;

// Taking a part out and fitting it back.
public sealed partial class Level
{
    public int refits;

    public async TweenTask Remove(Part part)
    {
        (part.inDevice, part.busy) = (false, true);
        part.obj.SetParent(loose, keepWorldPose: true);
        await Drop(part);
        part.busy = false;
        AfterChange();
    }

    public async TweenTask Install(Part part)
    {
        (part.busy, part.spot) = (true, null);
        deskOrder.Remove(part);
        await Fly(part, () => DeviceXf(part, approach: false), 0.4f, 0.5f);
        (part.inDevice, part.busy) = (true, false);
        Seat(part);
        OnFit(part);
        AfterChange();
    }

    public static void Snap(Part part, Xf to) =>
        (part.obj.Position, part.obj.Rotation, part.obj.LocalScale) = (to.pos, to.quat, new Vector3(to.scale));

    public Xf DeviceXf(Part part, bool approach) =>
        new(inner.PointToWorld(part.homePos), inner.Rotation * part.homeQuat, inner.WorldScale.X * part.scale);

    public bool FitFacing(Part part) => true;

    public List<Part> MissingBelow(Part part) => below.GetValueOrDefault(part)?.FindAll(other => !other.inDevice) ?? [];

    public Part? FirstToFit(Part part) => FitsOnWay(part).OrderBy(other => other.screw).FirstOrDefault();

    public void WhyNot(Part first, bool outWay) { }

    public bool Slip() => false;

    void LandUp(Part part) { }
}
