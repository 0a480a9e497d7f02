using GameTests;
using Testing;

namespace Look;

/// <summary>A job's tools in each kit, chosen while the job is open. The sanding block wears its working colours.</summary>
sealed class ToolKitsScene : Exhibit
{
    protected override void Show()
    {
        App.RunSteps(Startup.Steps);
        var level = BenchGame.Instance!.Level!;
        Rig.Seconds(2);
        level.device.Active = false;
        level.Cleaning.Tools.DressSandBlock();
        // The bench hides every tool but the one in hand. Copies share their materials.
        foreach (var (i, rig) in level.Cleaning.Tools.AllRigs().Where(rig => rig.Kind != ToolKind.Paint).Index())
        {
            var copy = rig.outer.Clone(level.root);
            copy.Active = true;
            copy.Position = level.world.GroundAt(level.world.w * (0.14f + 0.3f * (i % 3)), 350 + 145 * (i / 3), 1);
            copy.LocalRotation = ToolRig.Euler3(0, rig.Kind!.RestYaw, 0);
            copy.LocalScale = new Vector3(0.7f * rig.Kind.Size);
        }
        foreach (var kit in Cosmetics.Kits)
        {
            Velmora.Player.Save.Data.propSkins.Add(kit.key);
            Cosmetics.SetKit(kit.key);
            Rig.Frames();
            AddToStrip();
        }
    }
}
