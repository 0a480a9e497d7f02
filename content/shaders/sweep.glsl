// A band of warm light, added to a second copy of a mesh. _Pos and _Width are distances along _Dir, as in band.glsl.
#shader "Velmora/Sweep"
#queue 3100
#property vector _Dir = 1 0 0 0
#property float _Width = 1
#property float _Pos = 0
#property float _Strength = 1
#property float _SrcBlend = 1
#property float _DstBlend = 1
#property float _ZWrite = 0
#property float _OffsetFactor = -1
#property float _OffsetUnits = -2
#include "include/band.glsl"

varying vec3 vPlace;
varying float vFacing;

#ifdef VERTEX
void main()
{
    vec4 place = uModel * vec4(aPosition, 1);
    vec3 normal = mat3(uModel) * aNormal, toEye = uCameraPosition.xyz - place.xyz;
    vPlace = place.xyz;
    vFacing = abs(dot(normal, toEye)) / max(length(normal) * length(toEye), 1e-6);
    gl_Position = uViewProjection * place;
}
#else
void main()
{
    float along = (alongBand(vPlace, _Dir.xyz, _Width) - _Pos) / max(abs(_Width), 1e-4);
    // A soft glow, a bright core, and a thin line that trails it, as on a pane of glass.
    float glow = 1.0 - smoothstep(0.0, 1.0, abs(along));
    float core = 1.0 - smoothstep(0.1, 0.24, abs(along));
    float trail = 1.0 - smoothstep(0.02, 0.07, abs(along + 0.45));
    float light = (0.22 * glow * glow + 0.3 * core + 0.2 * trail) * mix(1.5, 1.0, vFacing);
    oColour = vec4(vec3(1.0, 0.93, 0.78) * light * _Strength, 0);
}
#endif
