// For shaders that Gpu.Fill draws: vUv runs from 0 to 1 over the viewport.
#property float _Cull = 0
#property float _ZTest = 8
#property float _ZWrite = 0

varying vec2 vUv;

#ifdef VERTEX
void main()
{
    vUv = aPosition.xy * 0.5 + 0.5;
    gl_Position = vec4(aPosition.xy, 0, 1);
}
#endif
