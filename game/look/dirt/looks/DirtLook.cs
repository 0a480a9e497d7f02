namespace Velmora.Look;

/// <summary>A kind of dirt. Plans may name one by its number, so the order stays.</summary>
public enum DirtLook
{
    Dust,
    Sand,
    Lint,
    Oil,
    Coffee,
    Mold,
    Rust,
    Glue,
    Burnt,
    Grime,
    Packed,
    Debris,
    Speckle,
    Moldy,
    WebGrime,
    Soot,
    Sticky,
    BlackMold,
    LampGrime,
    BlackRust,
    RustPatch,

    /// <summary>Has no recipe for the canvas: its dust is laid in space.</summary>
    Dust3D,

    /// <summary>Laid in space like dust, but in cakes and splashes.</summary>
    Mud,
}
