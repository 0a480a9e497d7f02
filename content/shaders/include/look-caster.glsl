// A caster flattened onto the desk at height _Param0, its shadow's length scaled by _Param1, in the mask over the rectangle _Dir.
#include "include/flat-shadow.glsl"
uniform vec4 _LookSunDir;
varying float vHeight;

#ifdef VERTEX
void main()
{
    vec3 world = (uModel * vec4(aPosition, 1)).xyz;
    vHeight = heightInMask(min(world.y, _CasterTop));
    gl_Position = vec4((flattened(world, _LookSunDir.xyz, _Param0, _Param1) - _Dir.xy) * _Dir.zw * 2.0 - 1.0, 0, 1);
}
#else
void main()
{
    oColour = vec4(mix(vHeight, Covered, _CasterLies), _CasterG, 0, 1);
}
#endif
