// Shadows from the mask that holds everything flattened onto the desk, for the tiers without depth maps.
uniform sampler2D _LookPlanarSoft;    // x: the shadows of loose things, y: the device's, z: all of them spread wide, w: their height
uniform vec4 _LookPlanarRect;         // xy: the mask's corner on the desk, zw: 1 / its size
uniform float _LookPlanarDeskY, _LookPlanarLen, uFlatShadowsOn;

// The mask's first channel says from this value on that something casts, and above it how high that is.
const float Covered = 0.15, LowestCaster = -2.5, CasterHeights = 9.0;

float heightInMask(float height)
{
    return Covered + (1.0 - Covered) * clamp((height - LowestCaster) / CasterHeights, 0.0, 1.0);
}

// Where the shadow of a point falls on the desk, its length scaled. Even the thinnest plate shows a seam of it.
vec2 flattened(vec3 point, vec3 toSun, float deskHeight, float lengthened)
{
    const float Seam = 0.12;
    return point.xz - toSun.xz / max(toSun.y, 0.2) * max(point.y + Seam - deskHeight, 0.0) * lengthened;
}

// x: the share of the sun that reaches a point, y: of the light from all round.
vec2 flatShadow(vec3 point, vec3 toSun, bool held)
{
#ifdef IS_DESK
    vec4 fallen = textureLod(_LookPlanarSoft, (point.xz - _LookPlanarRect.xy) * _LookPlanarRect.zw, 0.0) * uFlatShadowsOn;
    return 1.0 - min(vec2(fallen.x + fallen.y, fallen.z), 1.0);
#else
    float height = point.y - _LookPlanarDeskY;
    bool onDesk = height < 0.005 && !held;
    vec2 under = onDesk ? point.xz : flattened(point, toSun, _LookPlanarDeskY, _LookPlanarLen);
    vec4 mask = textureLod(_LookPlanarSoft, (under - _LookPlanarRect.xy) * _LookPlanarRect.zw, 0.0) * uFlatShadowsOn;

    // What is held is shaded by whatever is higher in the mask; what lies on the desk takes only the device's shadow.
    float above = (mask.w - heightInMask(point.y)) * CasterHeights / (1.0 - Covered);
    vec2 ofHeld = smoothstep(vec2(0.12, 0.06), vec2(0.55, 0.6), vec2(above));
    vec2 ofLying = mask.y * vec2(1, 0.6) * (1.0 - smoothstep(0.6, 1.6, height));
    return 1.0 - min(onDesk ? vec2(mask.x + mask.y, mask.z) : held ? ofHeld : ofLying, 1.0);
#endif
}
