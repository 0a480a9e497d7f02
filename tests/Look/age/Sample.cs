using Testing;
using Workshop.Checking;

namespace Look;

/// <summary>One part of a real device alone on the mat, with a record that a scene may change before the look is applied.</summary>
sealed class Sample
{
    readonly Node inner;
    readonly DeviceData data;

    public Sample(string key, string part, Quaternion turn, float width = 6.4f)
    {
        Stand = new Node("Stand");
        var device = Specimen.Load(key, Stand)!;
        (inner, data) = (device.Model, device.Data);
        Record = data.parts.Single(each => each.id == part);
        var holder = DevicePose.FindDevice(inner, data)!;
        Part = holder.Find(part)!;
        foreach (var other in data.parts.Where(each => each != Record && each.holds != part))
            holder.Find(other.id)?.Active = false;

        Stand.Rotation = turn;
        Stand.LocalScale = new Vector3(width / Box.Size.Largest);
        Stand.Position += new Vector3(-Box.Centre.X, DeskLight.DeskTop + 0.05f - Box.Min.Y, -Box.Centre.Z);
    }

    public Node Stand { get; }
    public Node Part { get; }
    public PartData Record { get; }

    public Bounds Box => Part.AllUnder<MeshRenderer>().Aggregate(Bounds.Empty, (box, renderer) => box.With(renderer.Bounds));

    /// <summary>The desk's light, and a camera that shows a sample as large as the bench shows a part that is worked on.</summary>
    public static Camera SetUpDesk()
    {
        var (camera, _) = DeskLight.SetUp();
        camera.Node.Add<LookCamera>();
        var mat = Props.Load("mat")!;
        (mat.Position, mat.LocalScale) = (new Vector3(0, DeskLight.DeskTop, 0), new Vector3(24, 1, 20));
        camera.FieldOfView = 17;
        camera.Node.LookAt(new Vector3(0, 0.8f, 0));
        return camera;
    }

    /// <summary>As a job without tasks shows it; wear that the scene has written into the record is shown as it stands.</summary>
    public Sample Dress(int job = 0)
    {
        OldLook.Tasks = Record.wear == null ? [] : null;
        DeviceLook.Apply(inner, data, job);
        Rig.Frames();
        return this;
    }
}
