/*
 * Times how long the fixed list of kit pieces takes to make, once as the first of a run and then
 * over repeated rounds. Both figures come from MakeAll within one Rig.Run and are held to the same
 * limit. The first must be taken before the repeated ones, since they would otherwise have done
 * its compiling already.
 */
using Newtonsoft.Json.Linq;
using Testing;

namespace Bench;

/// <summary>The kit pieces of a large device, a radio with everything. The first device of a run also pays for compiling.</summary>
sealed class KitBudget : Budget
{
    const double LimitMs = 300;

    /// <summary>
    /// Each line is cut at its first blank only, so blanks inside the parameters would survive:
    /// "fan {size:2}" gives the kind "fan" and the object {size:2}. A piece without parameters
    /// still needs its {}, or line[1] would be out of range.
    /// </summary>
    static readonly (string Kind, JObject Parameters)[] pieces =
    [
        .. """
            shell {w:12,l:7,h:2,r:1.2,holes:[{kind:'grille',x:-3.6,w:4,l:4,round:true},{kind:'grille',x:3.6,w:4,l:4,round:true}]}
            shell {w:12,l:7,h:2,r:1.2,top:false,holes:[{kind:'slots',w:4,l:2,n:8}],screwHoles:[[-5,-3],[5,-3],[-5,3],[5,3]]}
            shell {w:4,l:2.4,h:0.4,r:0.3}
            rbox {w:3,h:0.4,d:0.6}
            slab {w:3,l:1.6}
            label {text:'VOLUME'}
            label {text:'TONE'}
            ratingSticker {}
            screw {}
            knob {}
            knob {r:0.7}
            battery {}
            board {w:8,l:5,seed:4}
            board {w:3,l:2,seed:5}
            speakerDriver {r:1.8}
            motor {}
            fan {size:2}
            heatsink {w:2,l:2}
            port {type:'dc'}
            port {type:'jack'}
            display {w:3,l:1.4}
            cable {points:[[-3,0.2,0],[0,0.6,1],[3,0.2,0]]}
            cable {points:[[-3,0.2,1],[0,0.6,2],[2,0.2,0]],color:'#c23a26'}
            ribbon {}
            belt {}
            """.Split('\n').Select(line => line.Split(' ', 2)).Select(line => (line[0], JObject.Parse(line[1]))),
    ];

    public override IEnumerable<Row> Measure()
    {
        List<Row> rows = [];
        Rig.Run(() =>
        {
            OpenEmptyBench();
            double start = ProcessorMs();
            MakeAll();
            // The clock is read while the arguments are evaluated, before the row is added.
            rows.Add(new Row("making a device's kit pieces, the first of a run", LimitMs, ProcessorMs() - start));
            var cost = Time(MakeAll, callsInARound: 1, rounds: 5);
            rows.Add(new Row("making a device's kit pieces", LimitMs, cost.Milliseconds, Bytes: cost.Bytes));
            KitMesh.Clear();
        });
        return rows;
    }

    static void MakeAll()
    {
        // Cleared before every pass, so that no round begins with the pieces of the one before.
        KitMesh.Clear();
        foreach (var (kind, parameters) in pieces)
            KitMesh.Get(kind, parameters, false, null);
    }
}
