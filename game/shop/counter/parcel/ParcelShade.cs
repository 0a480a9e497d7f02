namespace Velmora.Shop;

/// <summary>The soft shadow round a parcel's foot. It fades as the parcel leaves the mat or the ledge.</summary>
sealed class ParcelShade : Component
{
    const float LedgeReach = 1, GoneAt = 0.7f;

    static readonly PropertyId Tint = "_Color";

    protected override void OnLateTick()
    {
        var foot = Node.Position;
        float ground = foot.Z < Counter.LedgeZ + LedgeReach ? Counter.LedgeY : BenchWorld.DeskTop;
        Node.Get<MeshRenderer>()?.Overrides.Set(Tint, Colour.White.WithAlpha(Maths.InverseLerp(GoneAt, 0, foot.Y - ground)));
    }
}
