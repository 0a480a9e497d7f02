/*
 * Photographs a table of kit pieces, each built by KitMesh from its kind and its settings, and
 * saves them in strips. Show first holds the table against KitMesh.Kinds, then sets up camera,
 * desk and mat, and calls Add five times for each kind. Add builds one piece, scales and turns it,
 * sets it on the desk, takes its picture and destroys it, so that one piece at a time is in view.
 * After each group of kinds the strip is saved under the number of its sheet.
 */
using Newtonsoft.Json.Linq;
using Testing;

namespace Look;

/// <summary>
/// Every kind of kit piece: as it comes, with other settings, and that one overturned, so that its back and underside show; then the first
/// again in a lettered picture, upright and overturned.
/// </summary>
sealed class KitPieces : Exhibit
{
    /// <summary>
    /// Twelve kinds at five pictures each make 60 pictures, which is six full rows of ten. The 45
    /// kinds here give three full sheets and a fourth with nine kinds.
    /// </summary>
    const int KindsPerSheet = 12;

    /// <summary>
    /// The order is part of the check in Show: these kinds must stand in the same sequence as
    /// KitMesh.Kinds. The settings are loose JSON, with bare names and single quotes, which
    /// JObject.Parse accepts.
    /// </summary>
    internal static readonly (string Kind, string Settings)[] Kinds =
    [
        ("box", "{w:1,h:2,d:3,color:'#c23a26'}"),
        ("rbox", "{w:3,h:1.6,d:2,r:.7,color:'#ee7416'}"),
        ("cyl", "{axis:'x',rTop:.3,h:2.4,seg:6,color:'#e3ad4d'}"),
        ("sphere", "{half:true,squash:.6,color:'#2e7f78'}"),
        ("torus", "{arc:4,axis:'z',tube:.3,color:'#c23a26'}"),
        ("slab", "{w:6,h:1,r:1.5,bevel:.3,color:'#27406e'}"),
        ("shell", """
            {h:1.6,r:1.6,color:'#f3e2ba',screwHoles:[[-4,-2],[4,-2],[-4,2],[4,2]],holes:[
            {kind:'grille',x:-2.4,w:3.6,l:3.6,round:true,pitch:.5,r:.16},{kind:'slots',x:2,z:-1,w:2.6,l:1.6},{x:1.2,z:1.3,r:.5},
            {kind:'rr',x:2.8,z:1.3,w:1.4,l:.8,r:.2}]}
            """),
        ("label", "{text:'Velmora',bg:'#c23a26',color:'#f3e2ba',w:3,l:1.2}"),
        ("screw", "{head:'hex',size:2,color:'#e3ad4d'}"),
        ("knob", "{axis:'z',r:1.4,h:.7,color:'#c23a26'}"),
        ("battery", "{wrap:'#2e7f78',band:'#f3e2ba',r:.9,len:4}"),
        ("coinCell", "{text:'+ 3V',h:.5}"),
        ("fan", "{blades:7,bladeColor:'#ee7416',color:'#27406e'}"),
        ("blower", "{color:'#f3e2ba',h:1.4}"),
        ("heatsink", "{fins:7,h:2.5,color:'#c77b45'}"),
        ("port", "{type:'usba'}"),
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

    /// <summary>
    /// Painted once and shared by the materials that Lettered makes, so it must outlive the single
    /// pieces.
    /// </summary>
    readonly Texture letters = PaintLetters();
    Camera camera = null!;

    public override (int Width, int Height) Size => (230, 230);

    /// <summary>
    /// Two kinds share a row, as Add runs five times for each.
    /// </summary>
    protected override int StripColumns => 10;

    protected override void Show()
    {
        // SequenceEqual compares order as well as content, so a kind that is added, dropped or
        // moved in KitMesh stops the run before a picture is taken.
        if (!Kinds.Select(entry => entry.Kind).SequenceEqual(KitMesh.Kinds))
            throw new InvalidOperationException("This sheet shows other kinds than there are.");
        (camera, _) = DeskLight.SetUp();
        camera.Node.Position = new Vector3(0, 21, 19);
        camera.Node.LookAt(0.9f * Vector3.Up);
        // The camera stands about 27.7 from the point it looks at, so 17 degrees take in about 8.3
        // there, which leaves a margin round a piece whose diagonal is 5.9.
        camera.FieldOfView = 17;
        Props.Load("desk");
        var mat = Props.Load("mat")!;
        (mat.Position, mat.LocalScale) = (new Vector3(0, DeskLight.DeskTop, 0), new Vector3(24, 1, 20));
        // In aslant * overturned the right-hand turn acts first: the piece is put on its back, and
        // then swung 35 degrees about the vertical.
        Quaternion upright = Quaternion.Identity, overturned = Maths.Euler(180, 0, 0), aslant = Maths.Euler(0, 35, 0);
        foreach (var (sheet, shown) in Kinds.Chunk(KindsPerSheet).Index())
        {
            foreach (var (kind, settings) in shown)
            {
                // Only the first picture of a kind gets a title, which marks where its five begin.
                Add(kind, "{}", aslant, false, kind);
                Add(kind, settings, aslant, false);
                Add(kind, settings, aslant * overturned, false);
                Add(kind, "{}", upright, true);
                Add(kind, "{}", overturned, true);
            }
            SaveStrip($"{sheet + 1}");
        }
    }

    void Add(string kind, string settings, Quaternion turn, bool lettered, string? title = null)
    {
        // A kind for which no shape comes back ends the run with its name instead of leaving a gap
        // in the strip.
        var shape = KitMesh.Get(kind, JObject.Parse(settings), false, null) ?? throw new InvalidOperationException($"{kind} failed.");
        // Scaling by the diagonal of the bounds gives small and large pieces the same span of 5.9.
        // Bounds of 1 by 2 by 3 have a diagonal of 3.74 and so get a scale of 1.58.
        var node = new Node(kind) { LocalScale = new(5.9f / shape.mesh.Bounds.Size.Length()), Rotation = turn };
        // The materials keep the order of shape.mats, one for each entry, also when lettered, so
        // that each part of the mesh still finds its own.
        node.Add(new MeshRenderer(shape.mesh, [.. shape.mats.Select(look => lettered ? Lettered() : MaterialOf(look))]));
        if (!lettered)
            DeviceLook.ApplyProp(node, kind, rich: true);
        // Read while the node is turned and scaled but still at the origin; the next line relies
        // on that. It centres the box over the mat and puts its lowest point 0.03 above the desk:
        // with Min.Y at -1.2 the node rises to DeskTop + 1.23.
        var box = node.Get<MeshRenderer>()!.Bounds;
        node.Position = new Vector3(-box.Centre.X, DeskLight.DeskTop + 0.03f - box.Min.Y, -box.Centre.Z);
        Rig.Frames();
        var picture = Rig.Picture();
        if (title != null)
            Write(picture, title);
        AddToStrip(picture);
        // Must be gone before the next call, or two pieces would stand in one picture.
        node.DestroyNow();
    }

    Material Lettered()
    {
        var material = Material.Lit(Colour.White);
        material.Texture = letters;
        return material;
    }

    /// <summary>
    /// Turns the look that KitMesh gives into a material. A textured look starts from white, so
    /// that the texture is not tinted, and its colour and alpha are left out; it is made
    /// transparent whatever its alpha is.
    /// </summary>
    static Material MaterialOf(KitMat look)
    {
        var material = Material.Lit(look.hasTex ? Colour.White : look.color.WithAlpha(look.alpha), look.rough, look.metal);
        if (look.hasTex)
            material.Texture = look.tex;
        if (look.hasTex || look.alpha < 1)
            material.MakeTransparent();
        return material;
    }

    static void Write(Texture picture, string title)
    {
        // Eight pixels are left on either side of the measured text, which starts at x = 8 and
        // sits at half the height of 28.
        var canvas = new KitCanvas((int)KitCanvas.Measure(title, 22) + 16, 28);
        canvas.Fill(Colour.Hex(0xFBF3E1));
        canvas.Text(title, 8, 14, 22, Colour.Hex(0x3B2A20), align: "left");
        var words = canvas.ToTexture(title);
        // Rows of a texture count from the bottom, so this start row puts the label into the top
        // left corner.
        picture.Write(0, picture.Height - words.Height, words.Width, words.Height, words.Pixels);
    }

    /// <summary>Red grows with u, green with v.</summary>
    static Texture PaintLetters()
    {
        // Sixteen cells of 128 pixels make a picture of 512 by 512, lettered A to P row by row.
        const int cells = 4, side = 128;
        var canvas = new KitCanvas(cells * side, cells * side);
        for (int i = 0; i < cells * cells; i++)
        {
            int x = i % cells, y = i / cells;
            // Blue alternates like a chessboard, so that neighbouring cells differ clearly. For i
            // = 6, x is 2 and y is 1: the letter is G, on red 0.75, green 0.75 and blue 0.45.
            var paper = new Colour(0.35f + 0.2f * x, 0.95f - 0.2f * y, (x + y) % 2 == 0 ? 0.75f : 0.45f);
            canvas.FillRect(x * side, y * side, side, side, paper);
            canvas.Text($"{(char)('A' + i)}", (x + 0.5f) * side, (y + 0.5f) * side, 0.9f * side, Colour.Black);
        }
        var letters = canvas.ToTexture("letters");
        // Coordinates beyond 0 to 1 start the letters anew, so a surface that repeats its texture
        // shows it.
        letters.Wrap = TextureWrap.Repeat;
        return letters;
    }
}
