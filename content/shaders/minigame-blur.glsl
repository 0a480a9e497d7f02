// Spreads each point of a small picture over a disc, as a lens does with what is out of focus.
#shader "Hidden/Velmora/MiniGameBlur"
#property texture _MainTex
#include "include/viewport.glsl"

#ifdef FRAGMENT
void main()
{
    const int Taps = 48;
    const float Turn = 2.399963; // spreads the taps evenly over the disc
    const float Radius = 0.02;   // of the picture's height
    vec2 reach = Radius * vec2(uViewportRect.w / uViewportRect.z, 1);
    vec3 light = vec3(0);
    for (int i = 0; i < Taps; i++)
    {
        float angle = float(i) * Turn;
        light += textureLod(_MainTex, vUv + reach * sqrt((float(i) + 0.5) / float(Taps)) * vec2(cos(angle), sin(angle)), 2.0).rgb;
    }
    oColour = vec4(light / float(Taps), 1);
}
#endif
