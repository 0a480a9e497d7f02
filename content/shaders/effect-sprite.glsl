// The sprites of the effects: one with its own texture, or all of them as one mesh out of the atlas.
// A style holds the sprite's matter (0 light, 1 cloud, 2 thing, 3 grain), its brightness, how parts hide it (0 never, 1 from far above
// it, -1 wherever they are), and its roll.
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
varying float vMatter;
varying vec2 vToLight;

#ifdef VERTEX
// A bit that falls behind a part is hidden only from this far behind, so that it is never cut by the surface that it leaves or lies on.
const float Clearance = 4.0;
// What shines from behind lies on the desk, as far as its depth goes.
const float OverDesk = 0.3;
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
    vMatter = style.x;
    float c = cos(style.w), s = sin(style.w);
    vToLight = mat2(c, -s, s, c) * UpperLeft;

    vec4 place = uModel * vec4(aPosition, 1), seen = uView * place;
    gl_Position = uProjection * seen;
    float toDesk = (uCameraPosition.y - OverDesk) / max(uCameraPosition.y - place.y, 1e-3);
    float along = style.z < 0.0 ? toDesk : max(1.0 - Clearance / max(length(seen.xyz), 1e-3), 0.5);
    vec4 moved = uProjection * vec4(seen.xyz * along, 1);
    // All else is in front of everything: sparkles start in the very middle of a device.
    gl_Position.z = gl_Position.w * (style.z != 0.0 ? moved.z / moved.w : -0.999);
}
#else
#ifdef PASS_Batch
uniform sampler2DArray _Atlas;

vec4 texelAt(vec2 uv)
{
    return texture(_Atlas, vec3(uv, vUv.z));
}
#else
uniform float _MainTex_Premultiplied;

vec4 texelAt(vec2 uv)
{
    return straight(texture(_MainTex, uv), _MainTex_Premultiplied);
}
#endif

// A grain is the puff with a firm edge. A speck of a few pixels keeps all of the puff, a crumb only its core.
float firm(float alpha, float pixel)
{
    float at = mix(0.7, 0.2, saturate(pixel * 6.0));
    return smoothstep(max(at - 1.5 * pixel, 0.02), at + 1.5 * pixel, alpha);
}

// Matter is lit from the upper left and has a little shade of its own to the lower right, so that it shows on its own colour too.
void main()
{
    bool matter = vMatter > 0.5, cloud = matter && vMatter < 1.5, grain = vMatter > 2.5;
    float pixel = max(length(fwidth(vUv.xy)), 1e-4);
    vec4 texel = texelAt(vUv.xy);
    float behind = texelAt(vUv.xy + vToLight * (cloud ? 0.1 : 0.05)).a;
    if (grain)
    {
        texel.a = firm(texel.a, pixel);
        behind = firm(behind, pixel);
    }

    vec2 toEdge = min(vUv.xy, 1.0 - vUv.xy);
    float shade = matter ? (cloud ? 0.3 : 0.45) * behind * saturate(16.0 * min(toEdge.x, toEdge.y)) * (1.0 - texel.a) : 0.0;
    float light = matter ? 1.0 + (grain || cloud ? 0.8 : 0.3) * clamp(dot(vUv.xy * 2.0 - 1.0, vToLight), -1.0, 1.0) : 1.0;
    float alpha = texel.a + shade;
    oColour = vec4((texel.rgb * light * texel.a + vec3(0.1, 0.07, 0.07) * shade) / max(alpha, 1e-4), alpha) * vTint;
    oColour.a = saturate(oColour.a);
}
#endif
