// A band of warm light, added to a second copy of a mesh. _Pos and _Width are distances in the world along _Dir.
#shader "Velmora/Sweep"
#queue 3100
#property vector _Dir = 1 0 0 0
#property float _Width = 1
#property float _Pos = 0
#property float _SrcBlend = 1
#property float _DstBlend = 1
#property float _ZWrite = 0
#property float _OffsetFactor = -1
#property float _OffsetUnits = -2

varying float vAlong;
varying float vFacing;

#ifdef VERTEX
void main()
{
    vec4 place = uModel * vec4(aPosition, 1);
    vec3 normal = mat3(uModel) * aNormal, toEye = uCameraPosition.xyz - place.xyz;
    vAlong = (dot(place.xyz, _Dir.xyz) - _Pos) / max(_Width, 1e-4);
    vFacing = abs(dot(normal, toEye)) / max(length(normal) * length(toEye), 1e-6);
    gl_Position = uViewProjection * place;
}
#else
void main()
{
    // A soft glow, a bright core, and a thin line that trails it, as on a pane of glass.
    float glow = 1.0 - smoothstep(0.0, 1.0, abs(vAlong));
    float core = 1.0 - smoothstep(0.1, 0.24, abs(vAlong));
    float trail = 1.0 - smoothstep(0.02, 0.07, abs(vAlong + 0.45));
    float light = (0.22 * glow * glow + 0.3 * core + 0.2 * trail) * mix(1.5, 1.0, vFacing);
    oColour = vec4(vec3(1.0, 0.93, 0.78) * light, 0);
}
#endif
