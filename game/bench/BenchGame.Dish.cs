using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

// The screw dish. Paint and stickers need no screws, so it leaves the picture while their card is up, under which it would stick out.
public sealed partial class BenchGame
{
    Vector3 dishHome;

    /// <summary>0 in its place, 1 below the picture.</summary>
    float dishAway;

    static Vector3 DishHomeIn(string? layout)
    {
        if (layout == null || JObject.Parse(layout)["phone"]?["screwBox"] is not { } box)
            return Vector3.Zero;
        return new Vector3(-Side("minX") - Side("maxX"), 0, Side("minZ") + Side("maxZ")) / 2;

        float Side(string name) => (float?)box[name] ?? 0;
    }

    void PlaceDish()
    {
        var (place, depth) = (World.ScrewBoxCentre, World.screwBox.maxZ - World.screwBox.minZ);
        float below = World.GroundAt(World.Project(place).X, World.h, place.Y).Z + depth - place.Z;
        var slid = new Vector3(0, 0, below * Maths.Smooth(dishAway));
        screwDish?.LocalScale = new Vector3(World.DishScale);
        screwDish?.Position = (place - World.DishScale * dishHome) with { Y = BenchWorld.DishFoot } + slid;
    }

    void TickDish(float dt)
    {
        const float Seconds = 0.5f;
        float wanted = Dock.ui is { StyleStepShown: true } ? 1 : 0;
        if (dishAway == wanted)
            return;
        dishAway = Maths.MoveTowards(dishAway, wanted, dt / Seconds);
        PlaceDish();
    }
}
