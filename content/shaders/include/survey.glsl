// What a software driver notes of each pixel before it is lit; engine/graphics/scene/Survey.cs tells why.
#ifndef PASS_SurveyLit
#define pictureAt texture
#endif
#ifdef PASS_Survey
#ifdef FRAGMENT
layout(location = 1) out vec4 oPictures;

float joined(vec2 shares)
{
    return uintBitsToFloat(packUnorm2x16(shares));
}

// A direction as a place on an octahedron, whose far half is folded outwards.
float folded(vec3 direction)
{
    direction /= max(abs(direction.x) + abs(direction.y) + abs(direction.z), 1e-9);
    vec2 outwards = (1.0 - abs(direction.yx)) * mix(vec2(-1), vec2(1), greaterThanEqual(direction.xy, vec2(0)));
    return joined((direction.z < 0.0 ? outwards : direction.xy) * 0.5 + 0.5);
}

void note()
{
    // As seen from the front; the other pass turns it back.
    vec3 normal = gl_FrontFacing ? vNormal : -vNormal;
    float step = max(length(dFdx(vUv.xy)), length(dFdy(vUv.xy)));
    uvec4 small = uvec4(clamp(vec4(vWear.w, vAge.w, vGroup / 2.0, -log2(step + 1e-9) / 16.0), 0.0, 1.0) * vec4(1023, 1023, 2, 511) + 0.5);
    uint isTurned = gl_FrontFacing ? 0u : 1u;
    oColour = vec4((uView * vec4(vPosition, 1)).z, uintBitsToFloat(packUnorm4x8(vColour)), folded(normal),
        uintBitsToFloat(small.x | small.y << 10 | small.z << 20 | isTurned << 22 | small.w << 23));
    oPictures = vUv;
}
#endif
#elif defined(PASS_SurveyLit)
#define _LOOK_PLANAR_SHADOW    // no other tier has a survey
uniform mat4 uToWhole;    // from the mesh to the device's own space; zero for what has none
#ifdef VERTEX
flat out mat4 vToMesh;
flat out mat3 vToFacing;

void main()
{
    vToMesh = inverse(uModel);
    vToFacing = uToWhole[3].w > 0.5 ? transpose(inverse(mat3(uToWhole) * mat3(vToMesh))) : mat3(0);
    gl_Position = vec4(aPosition.xy, 0, 1);
}
#else
flat in mat4 vToMesh;
flat in mat3 vToFacing;    // from a normal in the world to one in the device's own space
uniform sampler2DArray uSurvey;
uniform float uPictureStep;    // a part of a pixel where several frames make one picture, whose small print then stays crisp
vec4 vUv, vColour, vWear, vAge;
vec3 vNormal, vPosition, vMeshPosition;
float vGroup, vStep;    // vStep: how far the pictures move from pixel to pixel

vec2 parted(float shares)
{
    return unpackUnorm2x16(floatBitsToUint(shares));
}

vec3 unfolded(float shares)
{
    vec2 place = parted(shares) * 2.0 - 1.0;
    float height = 1.0 - abs(place.x) - abs(place.y);
    return normalize(vec3(place - mix(vec2(-1), vec2(1), greaterThanEqual(place, vec2(0))) * max(-height, 0.0), height));
}

// Where a pixel's line of sight is so deep in the view.
vec3 placeAt(float depth)
{
    float w = uProjection[2].w * depth + uProjection[3].w;
    vec2 onScreen = ((gl_FragCoord.xy - uViewportRect.xy) / uViewportRect.zw * 2.0 - 1.0) * w;
    vec2 across = (onScreen - uProjection[2].xy * depth - uProjection[3].xy) / vec2(uProjection[0].x, uProjection[1].y);
    return (vec3(across, depth) - uView[3].xyz) * mat3(uView);
}

void recall()
{
    ivec2 pixel = ivec2(gl_FragCoord.xy);
    vec4 seen = texelFetch(uSurvey, ivec3(pixel, 0), 0);
    uint small = floatBitsToUint(seen.w);
    // Beside the outline nothing is noted, and the pixels there still ask how fast things change.
    vPosition = seen.x == 0.0 ? vec3(0) : placeAt(seen.x);
    vMeshPosition = (vToMesh * vec4(vPosition, 1)).xyz;
    vColour = unpackUnorm4x8(floatBitsToUint(seen.y));
    vUv = texelFetch(uSurvey, ivec3(pixel, 1), 0);
    vNormal = unfolded(seen.z);
    vec3 facing = vToFacing * ((small >> 22 & 1u) == 1u ? -vNormal : vNormal);
    vNormal = gl_FrontFacing ? vNormal : -vNormal;
    vWear = vec4((uToWhole * vec4(vMeshPosition, 1)).xyz, float(small & 1023u) / 1023.0);
    vAge = vec4(facing / max(length(facing), 1e-9), float(small >> 10 & 1023u) / 1023.0);
    vGroup = float(small >> 20 & 3u);
    vStep = exp2(float(small >> 23) * (-16.0 / 511.0)) * uPictureStep;
}

// The next pixel may lie on another face, and the driver would take far too small a mip. The step is that across a picture's shorter side:
// along a frieze the same way on the thing is a smaller share of it.
vec4 pictureAt(sampler2D picture, vec2 place)
{
    vec2 size = vec2(textureSize(picture, 0)), stride = vStep * min(size.x, size.y) / size;
    return textureGrad(picture, place, vec2(stride.x, 0), vec2(0, stride.y));
}
#endif
#endif
