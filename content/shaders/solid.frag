#include noise.glsl
#include light.glsl
#include surface.glsl

in vec3 vPosition;
in vec3 vLocal;
in vec3 vNormal;
in vec4 vFace;
in float vLight;
flat in ivec4 vKind;
out vec4 result;

uniform vec3 eye;
uniform vec4 palette[24]; // colour and roughness; metal, glow, wear
uniform vec4 tint, flash, rimTint;
uniform vec4 pattern; // shift; tiling less one
uniform float sheen;
uniform float detail, presence;
#if QUALITY == 0
const bool isMirror = false;
#else
uniform bool isMirror; // drawing the picture that the floor mirrors
uniform float floorMirror, occlusionPower;
uniform vec2 resolution;
uniform sampler2D occlusionMap, mirrorMap;
#endif
uniform vec4 lampPlaces[16]; // and radius
uniform vec4 lampColours[16];
uniform int lamps;

const int VENT = 2, HAZARD = 3, WINDOWS = 4, TILES = 5, DECK = 6, BANDED = 7, PLATES = 8, WALL = 9, PAINT = 10, GROUND = 11;

Face readFace(float pixel) {
    Face f;
    f.at = vFace.xy / detail;
    f.half_ = vFace.zw / detail;
    f.pixel = pixel / detail;
    f.seed = float(vKind.b) / 255.;
    f.soft = vKind.a >> 4;
    f.bevel = vFace.w == -1.;
    f.cap = vFace.w < -1.5;
    if (f.bevel)
        f.edge = 0.;
    else if (f.cap)
        f.edge = f.half_.x;
    else {
        vec4 sides = vec4(f.half_.x + f.at.x, f.half_.x - f.at.x, f.half_.y + f.at.y, f.half_.y - f.at.y);
        f.edge = 1e3;
        for (int i = 0; i < 4; i++)
            if ((f.soft >> i & 1) == 0)
                f.edge = min(f.edge, sides[i]);
    }
    f.at = f.at * (1. + pattern.zw) + pattern.xy / detail; // after the edges, which stay in place
    return f;
}

// One light: diffuse and the bright spot of a rough, metallic surface.
vec3 lit(Surface s, vec3 normal, vec3 towardsEye, vec3 towards, vec3 light) {
    float nl = max(dot(normal, towards), 0.), nv = dot(normal, towardsEye), a = s.rough * s.rough, a2 = max(a * a, .0015);
    // The square of how long the sum of both directions is. With it, the middle between them need not be computed.
    float sum = max(2. + 2. * dot(towards, towardsEye), 1e-5), along = max(nl + nv, 0.), d = along * along / sum * (a2 - 1.) + 1.;
    float spot = a2 / (3.1416 * d * d) * .25 / mix(nl * max(nv, .02), 1., .25 + s.rough * .5);
    float aside = max(1. - .5 * sqrt(sum), 0.), aside2 = aside * aside; // pow costs much without a graphics card
    vec3 mirror = mix(vec3(.045), s.colour, s.metal), fresnel = mirror + (1. - mirror) * aside2 * aside2 * aside;
    return (s.colour * (1. - s.metal) * .3183 + min(spot, 40.) * fresnel) * nl * light * 3.1416;
}

#if QUALITY > 0
// What stands on the floor, blurred more the higher it is.
vec3 floorPicture(vec3 room, vec3 normal, float rough) {
    vec2 uv = gl_FragCoord.xy / resolution + normal.xz * vec2(.05, .03);
    float blur = .0015 + .02 * rough * clamp(texture(mirrorMap, uv).a, .1, 1.5);
    mat2 turn = turned(grain(gl_FragCoord.xy) * 6.2832);
    vec4 sum = vec4(0);
    for (int i = 0; i < 12; i++)
        sum += texture(mirrorMap, uv + turn * disc[i] * blur * vec2(1, resolution.x / resolution.y));
    sum /= 12.;
    return mix(room, vec3(0), clamp(sum.a * 40., 0., 1.)) + sum.rgb * floorMirror;
}
#endif

void main() {
    int tone = vKind.r;
#ifdef SURFACE
    const int surface = SURFACE;
#else
    int surface = vKind.a & 15;
#endif
    bool isFloor = surface == TILES || surface == DECK || surface == PAINT;

    vec4 first = palette[tone * 2], second = palette[tone * 2 + 1];
    float glow = second.y, wear = second.z;
    Surface s = Surface(first.rgb * tint.rgb, vec3(0), first.a, second.x, vLight, 0.);

    vec3 flatNormal = normalize(vNormal), normal = flatNormal, towardsEye = normalize(eye - vPosition);
    if (!isMirror && dot(normal, towardsEye) < 0.)
        normal = normalize(normal - towardsEye * dot(normal, towardsEye) * 1.02);
    float pixel = max(length(dFdx(vLocal)), length(dFdy(vLocal))); // in the model's metres, as the patterns are
    Face f = readFace(pixel);

    if (isFloor) {
        float paint = 0.;
        vec3 paintColour = s.colour;
        bool deck = surface == DECK;
        if (surface == PAINT) { // the floor below is computed too, so that it shows where the paint is worn
            vec4 below = palette[vKind.b * 2];
            s.colour = below.rgb;
            s.rough = below.a;
            deck = (vKind.a >> 4) == 1;
            vec2 inside = (vFace.zw - abs(vFace.xy)) / max(fwidth(vFace.xy), vec2(1e-5)) + .5;
            paint = clamp(min(inside.x, inside.y), 0., 1.);
        }
        paintFloor(s, vLocal.xz, pixel, deck, paint, paintColour);
        normal = bend(normal, s.height, vPosition);
    } else if (surface == GROUND) {
        paintGround(s, vPosition, flatNormal, max(length(dFdx(vPosition)), length(dFdy(vPosition))), wear);
        normal = bend(normal, s.height, vPosition);
    } else {
        float groove = 0.;
        if (surface == BANDED && !f.bevel) { // two bands in the colour of the other plates
            float band = f.at.x * .55 + f.at.y * .84 + .012;
            float cover = max(fadeOut(.021, .021 + f.pixel, abs(band)), fadeOut(.006, .006 + f.pixel, abs(band - .038)));
            s.colour = mix(s.colour, palette[tone == 0 ? 2 : 0].rgb * .95, cover * smoothstep(.010, .016, f.edge));
        }
        if ((surface == 0 || surface == BANDED) && !f.bevel) {
            groove = lineCover(panelLines(s, f), seam, f.pixel);
            s.height -= groove * .0022 * fadeOut(.0015, .0045, f.pixel);
        }
        if (surface == VENT && !f.bevel)
            paintVent(s, f);
        if (surface == HAZARD)
            s.colour = hazard(f.at, f.pixel);
        if (surface == PLATES || surface == WALL || surface == WINDOWS)
            groove = hullPlates(s, f, surface == WINDOWS ? .6 : 1.15);
        if (surface == WINDOWS && !f.bevel && abs(flatNormal.y) < .6)
            litWindows(s, f);
        wearDown(s, f, wear, flatNormal.y);
        s.colour *= 1. - .50 * groove;
        s.open *= 1. - .3 * groove;
        normal = bend(normal, s.height * detail, vPosition);
    }

    s.metal = mix(s.metal, 1., sheen);

    // Where the surface bends within a pixel, light spreads instead of sparkling.
    vec3 bendX = dFdx(flatNormal), bendY = dFdy(flatNormal);
    float within = dot(bendX, bendX) + dot(bendY, bendY);
    s.rough = sqrt(sqrt(clamp(raised(s.rough, 4.) + min(within * .6, .30), 0., 1.)));

#if QUALITY == 0
    const float close = 1.;
#else
    float close = occlusionPower > 0. ? pow(texture(occlusionMap, gl_FragCoord.xy / resolution).r, occlusionPower) : 1.;
#endif
    float ambient = s.open * close, direct = mix(1., s.open, .55) * mix(1., close, .4);

    vec3 towardsKey;
    float key = keyReach(vPosition, towardsKey);
    if (key > 0. && dot(flatNormal, towardsKey) > -.1)
        key *= softShadow(vPosition, flatNormal, gl_FragCoord.xy);
    vec3 colour = lit(s, normal, towardsEye, towardsKey, keyColour * key * direct)
        + lit(s, normal, towardsEye, rimDirection, rimColour * direct * (isFloor ? .4 : 1.))
        + lit(s, normal, towardsEye, fillDirection, fillColour * direct);
    for (int i = 0; i < lamps; i++) {
        vec3 way = lampPlaces[i].xyz - vPosition;
        float distance = length(way), fall = 1. - distance / lampPlaces[i].w;
        if (fall > 0.)
            colour += lit(s, normal, towardsEye, way / distance, lampColours[i].rgb * fall * fall / (1. + distance * distance * 2.) * direct);
    }
    colour += s.colour * (1. - s.metal) * (mix(ambientDown, ambientUp, normal.y * .5 + .5) + .35 * roomLight(vPosition, normal, 1.)) * ambient;

    // The room in the surface, weighed as a rough mirror is.
    float nv = max(dot(normal, towardsEye), .02);
    vec3 room = roomLight(vPosition, reflect(-towardsEye, normal), s.rough);
#if QUALITY > 0
    if (isFloor && floorMirror > 0.)
        room = floorPicture(room, normal, s.rough);
#endif
    vec4 k = s.rough * vec4(-1, -.0275, -.572, .022) + vec4(1, .0425, 1.04, -.04);
    vec2 split = vec2(-1.04, 1.04) * (min(k.x * k.x, exp2(-9.28 * nv)) * k.x + k.y) + k.zw;
    float mirrorOpen = clamp(raised(nv + ambient, exp2(-16. * s.rough - 1.)) - 1. + ambient, 0., 1.);
    colour += room * (mix(vec3(.045), s.colour, s.metal) * split.x + split.y) * mirrorOpen;

    // The drawn rim keeps the outline readable in any light.
    float rim = raised(1. - nv, 3.5) / (1. + within * 3.);
    if (surface < TILES || surface == BANDED) {
        vec3 own = s.colour / max(max(s.colour.r, max(s.colour.g, s.colour.b)), .05);
        colour += (rimColour * .35 * (.25 + .75 * max(dot(flatNormal, rimDirection) * .6 + .4, 0.)) + rimTint.rgb) * mix(vec3(1), own, .7) * rim * ambient;
    }
    if (glow > 0.) {
        float core = vFace.w >= 0. ? smoothstep(0., clamp(min(vFace.z, vFace.w), 1e-5, .03) * .9, f.edge * detail) : .5;
        colour = first.rgb * tint.rgb * glow * (.55 + .75 * core);
    }
    colour += s.glow;
    colour = colour * (1. - .6 * flash.a) + flash.rgb * flash.a * (.12 + .5 * ambient + 2.2 * rim); // keeps the form, as plain white would not
    colour = fogged(colour, vPosition, eye);
    // Only now: derivatives and textures above need their neighbouring pixels.
    if (isMirror && (isFloor || vPosition.y < .012))
        discard;
    if (presence < 1. && grain(gl_FragCoord.xy) > presence)
        discard;
    colour = withoutNaN(colour);
    result = isMirror
        ? vec4(min(colour, vec3(30)) * exp(-vPosition.y * .55), max(vPosition.y * .5, .03))
        : vec4(min(colour, vec3(80)), 1);
}
