// The shop and the parcel. They have a sun of their own, from behind the mender's left shoulder, and their shadows are baked:
// into the vertex colours, and for the wall into its picture. So they cost the same few sums on every tier.
#shader "Velmora/ShopLit"
#keywords _WALL
#pass ForwardLit
#pass ShadowCaster _Cull=0 _ZWrite=1 _ColorMask=0
#property colour baseColorFactor = 1 1 1 1
#property texture baseColorTexture    // of the wall: r sun, g room, b mottle
#optional baseColorTexture
#property colour _Plaster = 0.70 0.765 0.61 1
#property float roughnessFactor = 0.7
#property float _Glow
#property float _Dapple = 0.45        // how much of the sun the window's bars take
#property float _Cull = 2
#property float _SrcBlend = 1
#property float _DstBlend = 0
#property float _ZWrite = 1
#include "include/colour.glsl"

varying vec3 vPosition, vLamps;
centroid varying vec3 vNormal, vOpen;
varying vec2 vUv;

uniform int uPointCount;
uniform vec4 uPointPlaces[8], uPointColours[8];

vec3 lampsOn(vec3 position, vec3 normal)
{
    vec3 light = vec3(0);
    for (int i = 0; i < uPointCount; i++)
    {
        vec3 toLight = uPointPlaces[i].xyz - position;
        float squared = dot(toLight, toLight) + 1.5, fade = saturate(1.0 - squared * uPointPlaces[i].w * uPointPlaces[i].w);
        light += uPointColours[i].rgb * fade / squared * saturate(dot(normal, toLight) * inversesqrt(squared) * 0.75 + 0.25);
    }
    return light;
}

#ifdef VERTEX
void main()
{
    vec4 world = uModel * vec4(aPosition, 1);
    vPosition = world.xyz;
    vNormal = mat3(uNormalMatrix) * aNormal;
    vOpen = aColour.rgb;
    vUv = aUv0.xy * baseColorTexture_ST.xy + baseColorTexture_ST.zw;
    vLamps = lampsOn(vPosition, vNormal * inversesqrt(max(dot(vNormal, vNormal), 1e-12)));
    gl_Position = uViewProjection * world;
}
#else
uniform float baseColorTexture_Premultiplied;
uniform vec3 _ShopSun, _ShopAir;
uniform vec4 _ShopPanes;    // xy: where their middle falls on the wall, z: how they slant, w: their blur

const vec3 ToSun = vec3(0.60, 0.35, 0.72);

float throughPanes(vec3 position)
{
    const float Wall = -25.0;
    const vec2 Pane = vec2(5.9, 5.4), Bars = vec2(0.42, 0.4);
    // It ends at its outermost bars. Up to their middle, a blurred thread of sun would show beyond them.
    const vec2 Window = vec2(2, 2.5) * Pane - Bars;
    vec2 place = (position - ToSun * (position.z - Wall) / ToSun.z).xy * vec2(-1, 1) - _ShopPanes.xy;
    place.y += place.x * _ShopPanes.z;
    vec2 fromBar = abs(fract(place / Pane + vec2(0.5, 0)) - 0.5) * Pane;
    vec2 inside = smoothstep(-_ShopPanes.w, _ShopPanes.w, min(fromBar - Bars, Window - abs(place)));
    return inside.x * inside.y;
}

void main()
{
#ifdef PASS_ForwardLit
    vec4 picture = vec4(1);
#ifndef NO_baseColorTexture
    picture = straight(texture(baseColorTexture, vUv), baseColorTexture_Premultiplied);
#endif
    float panes = throughPanes(vPosition);
#ifdef _WALL
    // The look's tints are made for a greyer plaster than this.
    vec3 colour = _Plaster.rgb * mix(vec3(1), baseColorFactor.rgb, 0.25) * (0.8 + 0.4 * picture.b);
    vec3 open = mix(vec3(0.34, 0.30, 0.22), vec3(1), picture.g) * mix(0.86, 1.0, picture.r);
    oColour = vec4(colour * ((_ShopAir + lampsOn(vPosition, vec3(0, 0, 1))) * open + _ShopSun * 0.85 * picture.r * panes), 1);
#else
    vec3 colour = picture.rgb * baseColorFactor.rgb, normal = normalize(vNormal);
    vec3 sun = _ShopSun * mix(1.0, panes, _Dapple) * smoothstep(0.45, 0.92, vOpen.g);
    // From below comes what the wooden floor throws back.
    vec3 air = _ShopAir * (vec3(1) + normal.y * vec3(0.36, 0.40, 0.44) + normal.x * 0.14);
    vec3 light = (air + vLamps) * vOpen + sun * saturate(dot(normal, ToSun));
    float gloss = saturate(1.0 - roughnessFactor * 1.5);
    float glint = pow(max(dot(normal, normalize(ToSun + normalize(uCameraPosition - vPosition))), 1e-3), 14.0 + 90.0 * gloss);
    oColour = vec4(colour * mix(light, vec3(1.5), _Glow) + (sun + 0.3) * glint * gloss * 0.7, picture.a * baseColorFactor.a);
#endif
#endif
}
#endif
