#shader "Canvas/Text"
#include "include/canvas.glsl"

uniform vec4 _Field; // how far the distance field reaches and how far the letters grow, in the text's units

varying vec4 vColour;
varying float vGrowth;

#ifdef VERTEX

void main()
{
    vUv = aUv0.xy;
    vGrowth = _Field.y + aUv0.w;
    vColour = vec4(mix(_Tint.rgb, aColour.rgb, aUv0.z * (1.0 - _Silhouette)), _Tint.a * aColour.a);
    place(aPosition.xy);
}

#else

void main()
{
    vec2 pixels = unitsPerPixel(vLocal);
    float pixel = sqrt(pixels.x * pixels.y);
    float growth = min(vGrowth, max(_Field.x - pixel * 0.3, 0.0));
    float coverage = 0.0;
    for (int i = 0; i < 4; i++)
    {
        float stored = textureLod(_Picture, vUv + 0.8 * (Taps[i].x * dFdx(vUv) + Taps[i].y * dFdy(vUv)), 0.0).r;
        float depth = (stored * 2.0 - 1.0) * _Field.x + growth;
        coverage += clamp(depth / min(pixel * 0.55, 2.0 * (_Field.x - growth)) + 0.5, 0.0, 1.0) / 4.0;
    }

    // Blended as light, the edges of dark letters would look starved and those of light ones swollen.
    float lightness = sqrt(dot(vColour.rgb, vec3(0.3, 0.55, 0.15)));
    coverage = mix(1.0 - pow(1.0 - coverage, 1.9), pow(coverage, 1.45), lightness);
    oColour = vec4(vColour.rgb, 1) * vColour.a * coverage * visible();
}

#endif
