// A hand tool's outline: the far side of its mesh, blown up along smoothed normals by the same width on the screen everywhere.
#shader "Velmora/ToolRim"
#queue 3499
#property colour _Color = 0.2 0.14 0.11 1
#property float _Width = 1    // stage units
#property float _Cull = 1
#include "include/on-top.glsl"

#ifdef VERTEX
void main()
{
    vec4 place = uModel * vec4(aPosition, 1);
    vec3 outward = mat3(uModel) * aNormal;
    float stageUnit = 2.0 * (uViewProjection * place).w / (844.0 * uProjection[1][1]);
    place.xyz += outward / max(length(outward), 1e-6) * _Width * stageUnit;
    gl_Position = onTop(uViewProjection * place, 1.0);
}
#else
void main()
{
    oColour = _Color;
}
#endif
