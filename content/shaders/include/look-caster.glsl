// A caster flattened onto the desk at height _Param0, its shadow's length scaled by _Param1, in the mask over the rectangle _Dir.
#include "include/flat-shadow.glsl"
uniform vec4 _LookSunDir;

#ifdef VERTEX
void main()
{
    // Even the thinnest plate shows a seam of shadow.
    const vec3 Lift = vec3(0, 0.12, 0);
    vec2 onDesk = flattened((uModel * vec4(aPosition, 1)).xyz + Lift, _LookSunDir.xyz, _Param0, _Param1);
    gl_Position = vec4((onDesk - _Dir.xy) * _Dir.zw * 2.0 - 1.0, 0, 1);
}
#else
void main()
{
    oColour = vec4(1, _CasterG, 0, 1);
}
#endif
