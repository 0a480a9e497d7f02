// What the cheap shaders of desk and props share. The file that includes this one writes vec3 lit(vec3 colour, vec3 normal).
#pass ForwardLit
#pass ShadowCaster _Cull=0 _ZWrite=1 _ColorMask=0
#property colour _BaseColor = 1 1 1 1
#property texture _BaseMap
#property float _Roughness = 0.5
#property float _VertexColors
#property vector _Calm = 1 1 1 0    // a tint, and how far the colour is drawn towards grey
#property float _Cull = 2

varying vec3 vPosition, vNormal, vColour;
varying vec2 vUv;

#ifdef VERTEX
void main()
{
    vec4 world = uModel * vec4(aPosition, 1);
    vPosition = world.xyz;
    vNormal = mat3(uNormalMatrix) * aNormal;
    vColour = _BaseColor.rgb * mix(vec3(1), aColour.rgb, _VertexColors);
    vUv = aUv0.xy * _BaseMap_ST.xy + _BaseMap_ST.zw;
    gl_Position = uViewProjection * world;
}
#else
#include "include/light.glsl"

vec3 lit(vec3 colour, vec3 normal);

void main()
{
#ifdef PASS_ForwardLit
    vec3 colour = texture(_BaseMap, vUv).rgb * vColour;
    colour = mix(colour, vec3(dot(colour, vec3(0.2126, 0.7152, 0.0722))), _Calm.w) * _Calm.rgb;
    oColour = vec4(lit(colour, normalize(gl_FrontFacing ? vNormal : -vNormal)), 1);
#endif
}
#endif
