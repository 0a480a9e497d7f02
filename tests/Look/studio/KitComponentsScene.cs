using Newtonsoft.Json.Linq;
using Testing;

namespace Look;

/// <summary>
/// Every component of the kit as the part of a device in a late job: as it comes, worn, and with other settings from behind and below.
/// </summary>
sealed class KitComponentsScene : Exhibit
{
    const float Radius = 3.6f;
    const int KindsPerSheet = 12, LateJob = 12;

    static readonly (string kind, string settings)[] kinds =
    [
        ("knob", "{axis:'z',r:1.4,h:.7,color:'#c23a26'}"),
        ("battery", "{wrap:'#2e7f78',band:'#f3e2ba',r:.9,len:4}"),
        ("coinCell", "{text:'+ 3V',h:.5}"),
        ("fan", "{blades:7,bladeColor:'#ee7416',color:'#27406e'}"),
        ("blower", "{color:'#f3e2ba',h:1.4}"),
        ("heatsink", "{fins:7,h:2.5,color:'#c77b45'}"),
        ("port", "{type:'jack'}"),
        ("connector", "{w:2.4,l:.8,h:.6}"),
        ("shieldCan", "{w:3,l:1.6,h:.4}"),
        ("speakerDriver", "{depth:2,color:'#c23a26'}"),
        ("motor", "{r:1.1,len:2.2,color:'#e3ad4d'}"),
        ("cameraModule", "{face:-1,color:'#f3e2ba'}"),
        ("thumbstick", "{color:'#c23a26'}"),
        ("keycapGrid", "{cols:6,rows:4,color:'#ee7416',legend:'#f3e2ba'}"),
        ("board", "{w:9,l:6,seed:7,density:2,color:'#27406e'}"),
        ("pcb", "{w:8,l:5,seed:3,chips:[[0,0,1.6,1.6],[-2.6,.8,.9,1.4]],caps:[[2.6,1,.4,.8],[2.6,-.6,.3,.6,'#c23a26']]}"),
        ("screen", "{inset:.6,frame:'#f3e2ba',glass:'#aebd90'}"),
        ("display", "{corner:.8,bezel:.4,color:'#27406e',screen:'#2e7f78'}"),
        ("pane", "{border:.8,frame:'#ee7416'}"),
        ("gasket", "{r:2,tube:.2,color:'#c23a26'}"),
        ("memoryStick", "{l:8,accent:'#2e7f78'}"),
        ("pouchCell", "{w:5,l:4,text:'3.7V 1200mAh'}"),
        ("cellPack", "{cols:3,rows:2,wrap:'#ee7416'}"),
        ("ribbon", "{w:2,l:5,color:'#f3e2ba'}"),
        ("cable", "{points:[[-3,.2,0],[-1,.2,1.5],[1,.2,-1.5],[3,.2,0]],r:.2,color:'#c23a26'}"),
        ("heatpipe", "{points:[[-3,.2,1],[0,.2,1],[1,.2,-1],[3,.2,-1]],r:.3}"),
        ("heater", "{turns:4}"),
        ("belt", "{c1:[-3,1],c2:[2,-1],r1:1.4,tube:.14}"),
        ("towerCooler", "{size:6,h:6,color:'#c77b45'}"),
        ("coil", "{h:6,l:2.5}"),
        ("compressor", "{color:'#27406e',text:'R134a'}"),
        ("drum", "{depth:6}"),
        ("wheel", "{spokes:3,w:.6,rimColor:'#e3ad4d'}"),
        ("blades", "{n:6}"),
        ("propeller", "{color:'#ee7416'}"),
        ("ratingSticker", "{text:'TOASTER T-2  •  230V~'}"),
    ];

    Camera camera = null!;

    public override (int Width, int Height) Size => (340, 320);

    protected override int StripColumns => 6;

    protected override void Show()
    {
        (camera, _) = DeskLight.SetUp();
        Props.Load("desk");
        Node mat = Props.Load("mat")!;
        camera.Node.Position = new Vector3(0, 21, 19);
        camera.Node.LookAt(Vector3.Zero);
        camera.FieldOfView = 17;
        (mat.Position, mat.LocalScale) = (new Vector3(0, DeskLight.DeskTop, 0), new Vector3(24, 1, 20));
        foreach (var (sheet, shown) in kinds.Chunk(KindsPerSheet).Index())
        {
            foreach (var (kind, settings) in shown)
            {
                Add(kind, "{}", Maths.Euler(0, 25, 0));
                Add(kind, settings, Maths.Euler(-60, 0, 0) * Maths.Euler(0, 215, 0));
            }
            SaveStrip($"{sheet + 1}");
        }
    }

    void Add(string kind, string settings, Quaternion turn)
    {
        Recipe recipe = new() { key = "device", parts = [new() { id = "part", name = kind, pieces = [new() { kind = kind, p = JObject.Parse(settings) }] }] };
        BuiltDevice built = RecipeBuilder.Build(recipe, null);
        Node device = built.keyNode.Clone();
        DeviceLook.Apply(device, JobBaker.Bake(built), LateJob);

        MeshRenderer piece = device.AllUnder<MeshRenderer>().Single();
        (device.LocalScale, device.Rotation) = (new(2 * Radius / piece.Mesh!.Bounds.Size.Length()), turn);
        Bounds box = Bounds.Of([.. piece.Mesh.Positions.ToArray().Select(piece.Node.PointToWorld)]);
        device.Position = new Vector3(-box.Centre.X, DeskLight.DeskTop + 0.02f - box.Min.Y, -box.Centre.Z);
        camera.Node.Position = new Vector3(0, 21 + box.Size.Y / 2, 19);
        Rig.Frames();
        AddToStrip();
        device.DestroyNow();
        RecipeBuilder.Release(built);
    }
}
