uniform vec3 keyDirection, keyColour, keyPosition;
uniform vec2 keyCone; // cosines of the outer and inner half angle; 0: a sun
uniform vec4 keyPools; // distance, radius, soft edge, light between
uniform vec3 rimDirection, rimColour, fillDirection, fillColour, ambientUp, ambientDown;
uniform mat4 shadowView;
uniform vec4 shadowSizes; // a texel, softness, offset along the normal, half size of the map in metres
uniform sampler2D shadowMap;
uniform sampler2D noiseMap; // clouds, grain, streaks, scratches
uniform vec3 fogColour;
uniform vec4 fog; // density, fall with height, start, end
uniform int surroundings; // 0 hall, 1 deck, 2 space
uniform float ceilingHeight;
uniform vec4 planet; // direction, brightness

const int taps = 16;
const vec2 disc[taps] = vec2[](
    vec2(-.94, -.40), vec2(.95, -.77), vec2(-.09, -.93), vec2(.34, .29), vec2(-.92, .46), vec2(-.82, -.88), vec2(-.38, .28), vec2(.97, .76),
    vec2(.44, -.97), vec2(.54, -.47), vec2(-.26, -.42), vec2(.79, .19), vec2(-.24, .997), vec2(-.81, .91), vec2(.20, .79), vec2(.14, -.14));

mat2 turned(float angle) {
    float c = cos(angle), s = sin(angle);
    return mat2(c, s, -s, c);
}

// How much of the key light points at p, before shadows.
float keyReach(vec3 p, out vec3 towards) {
    if (keyCone.x <= 0.) {
        towards = keyDirection;
        if (keyPools.x <= 0.)
            return 1.;
        vec2 floorPoint = p.xz - keyDirection.xz * (p.y / keyDirection.y);
        floorPoint.x -= clamp(floor(floorPoint.x / keyPools.x + .5), -1., 1.) * keyPools.x;
        return mix(keyPools.w, 1., fadeOut(keyPools.y, keyPools.y + keyPools.z, length(floorPoint * vec2(1., .8))));
    }
    vec3 way = keyPosition - p;
    float distance = length(way);
    towards = way / distance;
    return smoothstep(keyCone.x, keyCone.y, dot(towards, keyDirection)) * min(120. / (distance * distance), 4.);
}

float shadowDepth(float z) {
    return keyCone.x > 0. ? 60. / (31. - (z * 2. - 1.) * 29.) : z * shadowSizes.w * 6.;
}

bool inShadowMap(vec3 s) {
    return !any(lessThan(s, vec3(0))) && !any(greaterThan(s, vec3(1)));
}

// One tap, for light shafts.
float hardShadow(vec3 p) {
    vec4 q = shadowView * vec4(p, 1);
    vec3 s = q.xyz / q.w * .5 + .5;
    return inShadowMap(s) ? step(s.z - .0006, texture(shadowMap, s.xy).r) : 1.;
}

// Finds what is in the way, then blurs the more the farther that is.
float softShadow(vec3 p, vec3 normal, vec2 pixel) {
    vec4 q = shadowView * vec4(p + normal * shadowSizes.z * 2., 1);
    vec3 s = q.xyz / q.w * .5 + .5;
    if (!inShadowMap(s))
        return 1.;
    float depth = shadowDepth(s.z) - shadowSizes.z;
#if QUALITY == 0
    float lit = 0.;
    for (int i = 0; i < 4; i++)
        lit += step(depth, shadowDepth(texture(shadowMap, s.xy + (vec2(i % 2, i / 2) - .5) * shadowSizes.x * 1.5).r));
    return lit * .25;
#else
    bool lamp = keyCone.x > 0.;
    mat2 turn = turned(grain(pixel) * 6.2832);
    float widest = lamp ? .012 : .12 * shadowSizes.y / shadowSizes.w;
    float blocker = 0., found = 0.;
    for (int i = 0; i < 12; i++) {
        float t = shadowDepth(texture(shadowMap, s.xy + turn * disc[i] * widest).r);
        if (t < depth) {
            blocker += t;
            found += 1.;
        }
    }
    if (found < .5)
        return 1.;
    float blur = clamp((depth - blocker / found) * (lamp ? .0035 * shadowSizes.y : .045 * shadowSizes.y / shadowSizes.w), shadowSizes.x * 1.2, widest);
    float lit = 0.;
    for (int i = 0; i < taps; i++)
        lit += step(depth, shadowDepth(texture(shadowMap, s.xy + turn * disc[i] * blur).r));
    return lit / float(taps);
#endif
}

// The light that arrives from a direction, blurred by roughness: a room that is computed, not photographed.
vec3 roomLight(vec3 p, vec3 d, float rough) {
    float lobe;
    if (surroundings == 0) {
        vec3 light = mix(ambientDown, ambientUp, smoothstep(-.6, .7, d.y));
        if (d.y > .03) { // rows of lamps where the ray meets the ceiling
            float blur = .06 + rough * rough * 2.4, apart = 3.2, wide = .16;
            vec3 hit = p + d * ((ceilingHeight - p.y) / d.y);
            float x = abs(fract(hit.x / apart) - .5) * apart;
            float row = fadeOut(max(wide - blur, 0.), wide + blur, x) * wide / (wide + blur * .5);
            light += vec3(.75, .9, 1.1) * row * fadeOut(8., 26., length(hit.xz)) * 6. * smoothstep(.03, .3, d.y);
        }
        lobe = mix(60., 2., sqrt(rough));
        light += keyColour * .10 * pow(max(dot(d, normalize(keyDirection * vec3(1, .35, 1))), 0.), lobe) * sqrt(lobe) * .5;
        light += rimColour * .14 * pow(max(dot(d, rimDirection), 0.), lobe) * sqrt(lobe) * .5;
        return light;
    }
    bool space = surroundings == 2;
    vec3 light = mix(ambientDown, ambientUp, smoothstep(-.5, .5, d.y));
    float limb = space ? .55 : .25;
    light += vec3(.16, .30, .52) * planet.w * smoothstep(limb - .15 - rough * .6, limb + .15 + rough * .6, dot(d, planet.xyz))
        * max(.15, dot(-planet.xyz, keyDirection) * .5 + .5) * (space ? 1. : .6);
    lobe = mix(90., 2., sqrt(rough));
    light += rimColour * .10 * pow(max(dot(d, rimDirection), 0.), lobe) * sqrt(lobe) * .4;
    light += vec3(.5, .7, 1.) * .10 * fadeOut(0., .05 + rough * .4, abs(d.y - .18)); // a thin horizon gives plates an edge
    return light;
}

vec3 fogged(vec3 colour, vec3 p, vec3 eye) {
    float distance = length(p - eye);
    float share = 1. - exp(-distance * fog.x * exp(-max(p.y, 0.) * fog.y));
    if (fog.w > 0.)
        share = max(share, clamp((distance - fog.z) / max(fog.w - fog.z, .001), 0., 1.));
    return mix(colour, fogColour, share);
}
