// What all shaders of the canvas share: placing, clipping, and reading a picture. They return premultiplied linear light.
// One of your own, for Graphic.Material: include this, and end with `oColour = <something made of picture()> * visible();`.

#keywords CLIPPED SHAPED PLAIN WITHOUT_MIPS HOLDS_SRGB EDGED
#pass Forward _SrcBlend 1 _DstBlend 10 _Cull 0 _ZTest 8 _ZWrite 0
#include "include/colour.glsl"

uniform vec4 _Place[2];     // from the graphic's own space to pixels, a row each
uniform vec4 _Screen;       // the target's size in pixels
uniform vec4 _Tint;         // linear, not premultiplied
uniform float _Silhouette;  // 1 for shadows and outlines: the tint alone gives the colour
uniform float _Opacity;

varying vec2 vLocal;
varying vec2 vPixel;
varying vec2 vUv;

vec2 through(vec4 rows[2], vec2 point) { return vec2(dot(rows[0].xyz, vec3(point, 1)), dot(rows[1].xyz, vec3(point, 1))); }

uniform vec4 _Slices[4];    // x, y, u and v of the lines that cut a picture into nine

#ifdef VERTEX

void place(vec2 local)
{
    vLocal = local;
    vPixel = through(_Place, local);
    gl_Position = vec4(vPixel / _Screen.xy * 2.0 - 1.0, 0, 1);
}

// All pictures share one mesh, whose vertices only name their column and row.
void placePicture()
{
    ivec2 line = ivec2(aPosition.xy);
    vUv = vec2(_Slices[2][line.x], _Slices[3][line.y]);
    place(vec2(_Slices[0][line.x], _Slices[1][line.y]));
}

#else

uniform sampler2D _Picture;
uniform float _Picture_Premultiplied;
uniform vec4 _Picture_Size;
uniform vec4 _Edges;        // turned, fill (as PictureFill), fill amount

uniform vec4 _ClipBox;      // in pixels
uniform vec4 _ClipFrame[4]; // two rows from pixels to the nearest clip's space, its edges, its softness
uniform vec4 _Shape[6];     // two rows from pixels to the shape's space, its slices
uniform sampler2D _ShapePicture;

const vec2 Taps[4] = vec2[](vec2(0.125, 0.375), vec2(0.375, -0.125), vec2(-0.125, -0.375), vec2(-0.375, 0.125));

vec2 unitsPerPixel(vec2 local) { return max(sqrt(dFdx(local) * dFdx(local) + dFdy(local) * dFdy(local)), 1e-6); }

vec2 depthInside(vec4 edges, vec2 point) { return min(point - edges.xy, edges.zw - point); }

float sliced(vec4 from, vec4 to, float x)
{
    vec3 share = clamp((x - from.xyz) / max(from.yzw - from.xyz, 1e-6), 0.0, 1.0);
    return to.x + dot(share, to.yzw - to.xyz);
}

// How much of this pixel opacity and clips leave.
float visible()
{
    float left = _Opacity;
#ifdef CLIPPED
    vec2 inBox = clamp(depthInside(_ClipBox, vPixel) + 0.5, 0.0, 1.0);
    vec2 point = through(vec4[](_ClipFrame[0], _ClipFrame[1]), vPixel);
    vec2 pixel = unitsPerPixel(point);
    vec2 inFrame = clamp((depthInside(_ClipFrame[2], point) + pixel / 2.0) / max(_ClipFrame[3].xy, pixel), 0.0, 1.0);
    left *= min(inBox.x * inBox.y, inFrame.x * inFrame.y);
#endif
#ifdef SHAPED
    vec2 onShape = through(vec4[](_Shape[0], _Shape[1]), vPixel);
    float shape = 0.0;
    for (int i = 0; i < 4; i++)
    {
        vec2 tap = onShape + Taps[i].x * dFdx(onShape) + Taps[i].y * dFdy(onShape);
        shape += textureLod(_ShapePicture, vec2(sliced(_Shape[2], _Shape[4], tap.x), sliced(_Shape[3], _Shape[5], tap.y)), 0.0).a;
    }
    left *= shape / 4.0;
#endif
    return left;
}

float filled(vec4 edges, vec2 pixel)
{
    float kind = _Edges.y, amount = _Edges.z;
    if (kind == 0.0 || amount >= 1.0)
        return 1.0;
    if (amount <= 0.0)
        return 0.0;
    if (kind > 1.5)
    {
        vec2 before = clamp((mix(edges.xy, edges.zw, amount) - vLocal) / pixel + 0.5, 0.0, 1.0);
        return kind < 2.5 ? before.x : before.y;
    }
    vec2 away = (vLocal - (edges.xy + edges.zw) / 2.0) / pixel;
    float angle = 6.2831853 * amount;
    float afterStart = clamp(away.x + 0.5, 0.0, 1.0);
    float beforeEnd = clamp(away.y * sin(angle) - away.x * cos(angle) + 0.5, 0.0, 1.0);
    return amount <= 0.5 ? min(afterStart, beforeEnd) : max(afterStart, beforeEnd);
}

vec4 premultiplied(vec4 stored)
{
#ifdef HOLDS_SRGB
    stored.rgb = toLinear(stored.rgb);
#endif
    return vec4(stored.rgb * max(stored.a, _Picture_Premultiplied), stored.a);
}

vec4 sampled()
{
    // The smaller footprint counts: a squeezed middle slice has many texels to the pixel one way, but is the same all along that way.
    vec2 across = dFdx(vUv), up = dFdy(vUv);
    vec2 footprint = max(vec2(length(across * _Picture_Size.xy), length(up * _Picture_Size.xy)), 1e-6);
    float texels = min(footprint.x, footprint.y);
#ifdef WITHOUT_MIPS
    vec2 spread = clamp(texels - 1.0, 0.0, 0.85) * min(2.0 * texels / footprint, 1.0);
    vec4 sum = vec4(0);
    for (int i = 0; i < 4; i++)
        sum += premultiplied(textureLod(_Picture, vUv + Taps[i].x * spread.x * across + Taps[i].y * spread.y * up, 0.0));
    return sum / 4.0;
#else
    // A mip with one and a half texels to the pixel is crisp, where the usual one blurs.
    return premultiplied(textureLod(_Picture, vUv, log2(texels / 1.5)));
#endif
}

// The tinted picture.
vec4 picture()
{
#ifdef PLAIN
    vec4 colour = vec4(1);
#else
    vec4 colour = sampled();
#endif
    colour = mix(colour, colour.aaaa, _Silhouette) * vec4(_Tint.rgb, 1) * _Tint.a;
#ifdef EDGED
    vec4 edges = vec4(_Slices[0].x, _Slices[1].x, _Slices[0].w, _Slices[1].w);
    vec2 pixel = unitsPerPixel(vLocal);
    vec2 smoothEdge = _Edges.x > 0.5 ? clamp(depthInside(edges, vLocal) / pixel, 0.0, 1.0) : vec2(1);
    colour *= smoothEdge.x * smoothEdge.y * filled(edges, pixel);
#endif
    return colour;
}

#endif
