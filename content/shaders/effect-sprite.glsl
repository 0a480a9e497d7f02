// The sprites of the effects: one with its own texture, or all of them as one mesh out of the atlas.
// A style holds whether the sprite is a grain (1) or a cloud (0), its brightness, whether things can hide it, and its roll.
#shader "Hidden/Velmora/LookSprite"
#queue 3000
#property hdr _Color = 1 1 1 1
#property texture _MainTex
#property vector _Style = 0 1 0 0
#pass Single _SrcBlend=5 _DstBlend=10 _ZWrite=0 _Cull=0
#pass Batch _SrcBlend=5 _DstBlend=10 _ZWrite=0 _Cull=0
#include "include/colour.glsl"

varying vec3 vUv;
varying vec4 vTint;
varying float vGrain;
varying float vToLight;

#ifdef VERTEX
// A bit that falls behind a part is hidden only from this far behind, so that it is never cut by the surface that it leaves or lies on.
const float Clearance = 4.0;
const vec2 UpperLeft = vec2(-0.6, 0.8);

void main()
{
#ifdef PASS_Batch
    vec4 tint = aUv1, style = aUv2;
#else
    vec4 tint = _Color, style = _Style;
#endif
    vUv = aUv0.xyz;
    vTint = vec4(tint.rgb * style.y, tint.a);
    vGrain = style.x;
    float c = cos(style.w), s = sin(style.w);
    vToLight = dot(mat2(c, s, -s, c) * (aUv0.xy * 2.0 - 1.0), UpperLeft);

    vec4 seen = uView * (uModel * vec4(aPosition, 1));
    gl_Position = uProjection * seen;
    vec4 nearer = uProjection * vec4(seen.xyz * max(1.0 - Clearance / max(length(seen.xyz), 1e-3), 0.5), 1);
    // All else is in front of everything: sparkles start in the very middle of a device.
    gl_Position.z = gl_Position.w * (style.z > 0.5 ? nearer.z / nearer.w : -0.999);
}
#else
#ifdef PASS_Batch
uniform sampler2DArray _Atlas;
#else
uniform float _MainTex_Premultiplied;
#endif

void main()
{
#ifdef PASS_Batch
    vec4 texel = texture(_Atlas, vUv);
#else
    vec4 texel = straight(texture(_MainTex, vUv.xy), _MainTex_Premultiplied);
#endif
    // A grain is the puff with a firm edge, lit like everything from the upper left.
    float edge = max(fwidth(texel.a), 0.03);
    float alpha = mix(texel.a, smoothstep(0.2 - min(edge, 0.2), 0.2 + edge, texel.a), vGrain);
    float light = mix(1.0, 0.92 + 0.55 * clamp(vToLight, -1.0, 1.0), vGrain);
    oColour = vec4(texel.rgb * light, alpha) * vTint;
    oColour.a = saturate(oColour.a);
}
#endif
