using Newtonsoft.Json;

namespace Velmora.Device;

// The records of a plan. Lists of texts hold part ids unless they say otherwise.
public static partial class LevelPlan
{
    public sealed class Entry
    {
        const int LastWidenedJob = 9;

        /// <summary>The level number.</summary>
        public int lv;

        public string? key;

        /// <summary>A tag for analytics.</summary>
        public string? role;

        /// <summary>What is new in this level, for the log.</summary>
        public string? intro;

        [JsonProperty(NullValueHandling = NullValueHandling.Ignore)]
        public List<Task> tasks = [];

        /// <summary>Parts that stay with their host.</summary>
        public List<string> keep = [];

        /// <summary>Parts that come out by themselves, however small.</summary>
        public List<string> loose = [];

        /// <summary>Only the plan's own tasks leave dirt.</summary>
        public bool exact;

        /// <summary>Matching parts may take each other's seat. Batteries always may.</summary>
        public bool twins;

        // Paint and stickers.
        public bool noPaint, noSticker;
        public string? paintColor;
        public List<string>? paintName;
        public string? paintFace, paintPart;
        public bool paintNoDepth, paintSameOnly;
        public string? paintSameColor;
        public List<string> paintMore = [];
        public List<string>? paintSkip;
        public bool paintOuterOnly;

        /// <summary>The axis of the finished device's idle turn.</summary>
        public string? doneSpin;

        /// <summary>"A&gt;B".</summary>
        public List<string>? sameMat;

        /// <summary>Parts that sit in a recess.</summary>
        public List<string>? slots;

        // The marks of screw holes.
        public bool darkHoles;
        public float? holeSize, holeDark;
        public string? holeRim, holeCore;
        public List<string>? holeNudge, holeAdd, holeColor, holeScale;
        public bool throughHoles;
        public List<string> throughHolesFor = [];
        public List<string> fakeHoles = [], noHoles = [], noHoleOn = [];

        /// <summary>In seconds.</summary>
        public float screwBlink;

        /// <summary>0 or less means 1.</summary>
        public float deviceScale;

        public List<string>? centreOn;

        /// <summary>"part:waitsFor".</summary>
        public List<string> unlink = [], link = [];

        // How parts lie on the mat; layTurn and faceUp are "id:x,y,z".
        public List<string> upright = [], layTurn = [], faceUp = [], settle = [];

        /// <summary>The part that stays on the stand; "-" for none.</summary>
        public string? basePart;

        /// <summary>"part:x,y,z:degrees:px,py,pz".</summary>
        public List<string> swing = [];

        /// <summary>Rules of reassembly: "a|b" and "a-b:s1,s2".</summary>
        public List<string>? rebuild, chain;

        public string? ghost;
        public string? winTune;
        public List<string> hideNodes = [];

        /// <summary>"id:value".</summary>
        public List<string> matte = [], age = [];

        public List<string> screwScale = [], screwTint = [], screwAt = [];

        /// <summary>"lid:s1,s2". When given, these replace what the record says holds what.</summary>
        public List<string>? needs;

        public Finale? finale;

        PlanLines? lines;

        /// <summary>What the lists of short notations above say.</summary>
        [JsonIgnore]
        public PlanLines Lines => lines ??= new PlanLines(this);

        /// <summary>Whoever changes a line calls this.</summary>
        public void ReadLinesAgain() => lines = null;

        /// <summary>In the first ten jobs paint spreads a little beyond the brush.</summary>
        public static bool PaintWiden(int index, string? key, Entry? plan) =>
            index <= LastWidenedJob && key != "brickgame" && plan is not { paintOuterOnly: true };
    }

    /// <summary>One thing to do on one part: a repair when it names a game, else a cleaning.</summary>
    public sealed class Task
    {
        public string? part;
        public string? tool, toolSkin;
        public string? game;
        public int tier, board, puzzle;
        public bool teach, noTeach, noLesson;
        public string? fault, faultVi;

        // The damage mark.
        public string? dmgKind, dmgTex;
        public float dmgScale;

        // The dirt layer.
        public string? face;
        public List<string>? faces;
        public bool all, ownUv, split, insideOnly, noTrim, depthSplit, flip, light, skipBare, bothSides;
        public int res;
        public string? look, view, dust, tex, texTint, lightTex;
        public float strength, tough, nook, spread, spreadW, lightAmt, lightW, lightTexScale, texScale, texRand;

        /// <summary>Nodes that vanish once the part is clean.</summary>
        public List<string>? cleanHides;

        /// <summary>Nodes that carry the dirt.</summary>
        public List<string>? nodes;
    }

    /// <summary>The exploded view at the end of the job.</summary>
    public sealed class Finale
    {
        public float? yaw, tilt;
        public float spread, widen, near;
        public string? axis, aim;
        public float? turn, hold, lift, stagger, baseOut;
        public string? last, basePart;
        public List<FinalePart>? parts;
    }

    public sealed class FinalePart
    {
        public string? id;
        public float push, scale;
        public string? dir;
        public bool home;
        public string? hinge, pivot;
        public float delay;
    }
}
