// What all shaders of the canvas share: placing, clipping, and reading a picture. They return premultiplied linear light.
// One of your own, for Graphic.Material: include this, and end with `oColour = <something made of picture()> * visible();`.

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
uniform vec4 _PictureKind;  // holds sRGB numbers, turned, fill (as PictureFill), fill amount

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
    float amount = _PictureKind.w;
    if (_PictureKind.z == 0.0 || amount >= 1.0)
        return 1.0;
    if (amount <= 0.0)
        return 0.0;
    if (_PictureKind.z > 1.5)
    {
        vec2 before = clamp((mix(edges.xy, edges.zw, amount) - vLocal) / pixel + 0.5, 0.0, 1.0);
        return _PictureKind.z < 2.5 ? before.x : before.y;
    }
    vec2 away = (vLocal - (edges.xy + edges.zw) / 2.0) / pixel;
    float angle = 6.2831853 * amount;
    float afterStart = clamp(away.x + 0.5, 0.0, 1.0);
    float beforeEnd = clamp(away.y * sin(angle) - away.x * cos(angle) + 0.5, 0.0, 1.0);
    return amount <= 0.5 ? min(afterStart, beforeEnd) : max(afterStart, beforeEnd);
}

vec4 texel(vec2 uv, float level)
{
    vec4 stored = textureLod(_Picture, uv, level);
    if (_PictureKind.x > 0.5)
        stored.rgb = mix(stored.rgb / 12.92, pow((stored.rgb + 0.055) / 1.055, vec3(2.4)), step(0.04045, stored.rgb));
    return _Picture_Premultiplied > 0.5 ? stored : vec4(stored.rgb * stored.a, stored.a);
}

// The tinted picture. Art has more texels than the screen has pixels: four taps of a finer mip keep it crisp, where one would blur.
vec4 picture()
{
    vec2 across = dFdx(vUv), up = dFdy(vUv), size = vec2(textureSize(_Picture, 0));
    vec2 footprint = vec2(length(across * size), length(up * size));
    float texels = min(footprint.x, footprint.y);
    vec4 colour = vec4(0);
    if (texels <= 1.01)
        colour = texel(vUv, 0.0);
    else
    {
        // A squeezed middle slice has many texels to the pixel one way, but is the same all along that way.
        float level = max(log2(texels) - 1.5, 0.0);
        vec2 spread = min(texels - 1.0, 0.85) * min(2.0 * texels / footprint, 1.0);
        for (int i = 0; i < 4; i++)
            colour += texel(vUv + Taps[i].x * spread.x * across + Taps[i].y * spread.y * up, level) / 4.0;
    }
    colour = mix(colour, colour.aaaa, _Silhouette) * vec4(_Tint.rgb, 1) * _Tint.a;

    vec4 edges = vec4(_Slices[0].x, _Slices[1].x, _Slices[0].w, _Slices[1].w);
    vec2 pixel = unitsPerPixel(vLocal);
    vec2 smoothEdge = _PictureKind.y > 0.5 ? clamp(depthInside(edges, vLocal) / pixel, 0.0, 1.0) : vec2(1);
    return colour * smoothEdge.x * smoothEdge.y * filled(edges, pixel);
}

#endif
