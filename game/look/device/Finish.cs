namespace Velmora.Look;

/// <summary>How the surface of a painted tool or prop looks. Values that are null stay as they are on the material.</summary>
public readonly record struct Finish(
    Colour? col = null, float? metal = null, float? rough = null, float? clear = null, float? clearR = null, float? irid = null,
    float? iridT = null, float? env = null)
{
    /// <summary>What a material looks like now.</summary>
    public static Finish Of(Material material)
    {
        return new(
            material.GetColour(LookIds.BaseColor), Value(LookIds.Metallic), Value(LookIds.Roughness), Value(LookIds.Clearcoat),
            Value(LookIds.ClearcoatRoughness), Value(LookIds.Iridescence), Value(LookIds.IridescenceThickness), Value(LookIds.EnvScale));

        float? Value(PropertyId id) => material.Has(id) ? material.GetFloat(id) : null;
    }

    public void PutOn(Material material)
    {
        if (col is { } colour)
            material.Set(LookIds.BaseColor, colour);
        Write(LookIds.Metallic, metal);
        Write(LookIds.Roughness, rough);
        Write(LookIds.Clearcoat, clear);
        Write(LookIds.ClearcoatRoughness, clearR);
        Write(LookIds.Iridescence, irid);
        Write(LookIds.IridescenceThickness, iridT);
        Write(LookIds.EnvScale, env);

        void Write(PropertyId id, float? value)
        {
            if (value is { } number && material.Has(id))
                material.Set(id, number);
        }
    }
}
