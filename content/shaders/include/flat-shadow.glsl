// Shadows from the mask that holds everything flattened onto the desk, for the tiers without depth maps.
uniform sampler2D _LookPlanarSoft;    // x: the shadows of loose things, y: the device's, z: all of them spread wide
uniform vec4 _LookPlanarRect;         // xy: the mask's corner on the desk, zw: 1 / its size
uniform float _LookPlanarDeskY, _LookPlanarLen, uFlatShadowsOn;

// Where the shadow of a point falls on the desk, its length scaled.
vec2 flattened(vec3 point, vec3 toSun, float deskHeight, float lengthened)
{
    return point.xz - toSun.xz / max(toSun.y, 0.2) * max(point.y - deskHeight, 0.0) * lengthened;
}

// x: the share of the sun that reaches a point, y: of the light from all round.
vec2 flatShadow(vec3 point, vec3 toSun)
{
    vec2 inMask = (flattened(point, toSun, _LookPlanarDeskY, _LookPlanarLen) - _LookPlanarRect.xy) * _LookPlanarRect.zw;
    vec3 mask = textureLod(_LookPlanarSoft, inMask, 0.0).xyz * uFlatShadowsOn;
    // What lies on the desk is in the mask itself, and takes only the device's shadow.
    float height = point.y - _LookPlanarDeskY;
    vec2 hidden = height < 0.005 ? vec2(mask.x + mask.y, mask.z) : mask.y * vec2(1, 0.6) * (1.0 - smoothstep(0.6, 1.6, height));
    return 1.0 - min(hidden, 1.0);
}
