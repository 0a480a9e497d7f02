// The vector canvas: every kind of paint in one shader, so that a frame is one draw (docs/minigames.md).
// A software driver runs every branch for every pixel, so it gets a pass for each kind instead, in the order of VertexKind.
// Colours are sRGB numbers throughout. The result is premultiplied; with alpha 0 it is added to what lies beneath.
#shader "Hidden/Velmora/MiniGameVector"
#keywords MANY_PAGES
#pass Forward _SrcBlend 1 _DstBlend 10 _Cull 0 _ZTest 2 _ZWrite 1
#pass Solid _SrcBlend 1 _DstBlend 10 _Cull 0 _ZTest 2 _ZWrite 1
#pass Linear _SrcBlend 1 _DstBlend 10 _Cull 0 _ZTest 2 _ZWrite 1
#pass Radial _SrcBlend 1 _DstBlend 10 _Cull 0 _ZTest 2 _ZWrite 1
#pass Shadow _SrcBlend 1 _DstBlend 10 _Cull 0 _ZTest 2 _ZWrite 1
#pass Glyph _SrcBlend 1 _DstBlend 10 _Cull 0 _ZTest 2 _ZWrite 1
#pass Pattern _SrcBlend 1 _DstBlend 10 _Cull 0 _ZTest 2 _ZWrite 1
#property texture _Ramp
#property texture _Pat0 = clear
#property texture _Pat1 = clear
#property texture _Font0
#property texture _Font1
#property texture _Font2
#property texture _Font3
#property texture _Font4
#property texture _Font5

// As VertexKind.
const int SOLID = 0, LINEAR = 1, RADIAL = 2, SHADOW = 3, GLYPH = 4, PATTERN = 5;

varying vec2 vAt;
flat varying vec4 vColour;
flat varying vec4 vFirst;
flat varying vec4 vSecond;
flat varying vec2 vKind;

#ifdef VERTEX

void main()
{
    vAt = aUv0.xy;
    vColour = aColour;
    vFirst = aUv1;
    vSecond = aUv2;
    vKind = aUv3.xy;
    gl_Position = uViewProjection * vec4(aPosition, 1);
}

#else

vec4 ramp(float t, float row)
{
    // A row is counted in 512ths, however far the atlas has grown.
    vec2 texel = vec2(clamp(t, 0.0, 1.0) * 255.0 + 0.5, row * 512.0);
    vec4 colour = textureLod(_Ramp, texel / vec2(textureSize(_Ramp, 0)), 0.0);
    return vec4(colour.rgb * colour.a, colour.a);
}

// Of all circles that lie between the two (or beyond them) and pass through the point, the last one gives the colour.
vec4 radial(vec3 from, vec3 to, float row)
{
    vec3 change = to - from;
    vec2 point = vAt - from.xy;
    float a = dot(change.xy, change.xy) - change.z * change.z;
    float b = dot(point, change.xy) + from.z * change.z;
    float c = dot(point, point) - from.z * from.z;
    vec2 roots;
    if (abs(a) <= 1e-6 * dot(change, change))
    {
        if (b == 0.0)
            return vec4(0);
        roots = vec2(c / (2.0 * b));
    }
    else
    {
        float square = b * b - a * c;
        // When one circle lies within the other there is always a root, whatever rounding says.
        if (square < 0.0 && a > 0.0)
            return vec4(0);
        roots = (b + vec2(1, -1) * sign(a) * sqrt(max(square, 0.0))) / a;
    }
    vec2 radii = from.z + roots * change.z;
    if (max(radii.x, radii.y) < 0.0 && a >= 0.0)
        return vec4(0);
    return ramp(radii.x >= -1e-4 ? roots.x : roots.y, row);
}

// The share of a bell curve of width 1 that lies below x.
vec2 below(vec2 x)
{
    x = clamp(x, -5.0, 5.0);
    return 0.5 + 0.5 * tanh(x * (0.79788 + 0.03568 * x * x));
}

// A blurred rounded box, as a few level slices: each is blurred exactly across, and weighed by its height under the bell.
float shadow(vec2 halfSize, float radius, float sigma)
{
    const int SLICES = 6;
    float top = clamp(vAt.y - 3.0 * sigma, -halfSize.y, halfSize.y);
    float height = (clamp(vAt.y + 3.0 * sigma, -halfSize.y, halfSize.y) - top) / float(SLICES);
    float cover = 0.0;
    for (int i = 0; i < SLICES; i++)
    {
        float y = top + height * (float(i) + 0.5);
        float intoCorner = max(abs(y) - halfSize.y + radius, 0.0);
        float reach = halfSize.x - radius + sqrt(max(radius * radius - intoCorner * intoCorner, 0.0));
        vec2 across = below((vec2(reach, -reach) - vAt.x) / sigma);
        vec2 down = below((y + vec2(0.5, -0.5) * height - vAt.y) / sigma);
        cover += (across.x - across.y) * (down.x - down.y);
    }
    return cover;
}

// Four taps of the distance field; reach and growth are in its texels.
float glyph(sampler2D page, float growth, float reach, vec2 across, vec2 up)
{
    const vec2 TAPS[4] = vec2[](vec2(0.1, 0.3), vec2(0.3, -0.1), vec2(-0.1, -0.3), vec2(-0.3, 0.1));
    float pixel = sqrt(length(across) * length(up)) * float(textureSize(page, 0).x);
    growth = min(growth, max(reach - 0.3 * pixel, 0.0));
    float edge = min(0.55 * pixel, 2.0 * (reach - growth));
    float cover = 0.0;
    for (int i = 0; i < 4; i++)
    {
        float depth = (textureLod(page, vAt + TAPS[i].x * across + TAPS[i].y * up, 0.0).r * 2.0 - 1.0) * reach + growth;
        cover += clamp(depth / edge + 0.5, 0.0, 1.0) / 4.0;
    }
    return cover;
}

// For the same reason the pages that few frames use are left out until one does.
float glyphInSlot(int slot, vec2 across, vec2 up)
{
#ifdef MANY_PAGES
    if (slot == 1) return glyph(_Font1, vFirst.y, vFirst.z, across, up);
    if (slot == 2) return glyph(_Font2, vFirst.y, vFirst.z, across, up);
    if (slot == 3) return glyph(_Font3, vFirst.y, vFirst.z, across, up);
    if (slot == 4) return glyph(_Font4, vFirst.y, vFirst.z, across, up);
    if (slot == 5) return glyph(_Font5, vFirst.y, vFirst.z, across, up);
#endif
    return glyph(_Font0, vFirst.y, vFirst.z, across, up);
}

void main()
{
    vec2 across = dFdx(vAt), up = dFdy(vAt);
#if defined(PASS_Solid)
    const int kind = SOLID;
#elif defined(PASS_Linear)
    const int kind = LINEAR;
#elif defined(PASS_Radial)
    const int kind = RADIAL;
#elif defined(PASS_Shadow)
    const int kind = SHADOW;
#elif defined(PASS_Glyph)
    const int kind = GLYPH;
#elif defined(PASS_Pattern)
    const int kind = PATTERN;
#else
    int kind = int(vKind.x + 0.5);
#endif
    vec4 paint = vec4(1);
    if (kind == LINEAR)
        paint = ramp(vAt.x, vAt.y);
    else if (kind == RADIAL)
        paint = radial(vFirst.xyz, vSecond.xyz, vFirst.w);
    else if (kind == SHADOW)
        paint *= shadow(vFirst.xy, vFirst.z, max(vFirst.w, 0.3 * length(across)));
    else if (kind == PATTERN)
        paint = vFirst.x < 0.5 ? textureGrad(_Pat0, vAt, across, up) : textureGrad(_Pat1, vAt, across, up);
    else if (kind == GLYPH)
        paint *= glyphInSlot(int(vFirst.x + 0.5), across, up);

    // The empty corners of a glyph's quad must leave the depth free for its neighbours. A mask, being clear, writes depth alone.
    if (kind == GLYPH && paint.a < 0.004)
        discard;
    paint *= vec4(vColour.rgb, 1) * clamp(vColour.a, 0.0, 1.0);
    oColour = vec4(paint.rgb, paint.a * (1.0 - vKind.y));
}

#endif
