in vec3 vPosition;
in vec2 vCorner;
in vec4 vColour;
in vec4 vSettings;
out vec4 result;

uniform sampler2D depthMap, noiseMap;
uniform vec2 nearFar, resolution;
uniform vec3 eye, forward, right, up, keyDirection, keyColour;

const int GLOW = 0, BEAM = 1, SMOKE = 2, FIRE = 3, SHOCK = 4, SPARK = 5, CONE = 6, STAR = 7, RING = 8, SHADOW = 9, FLAME = 10, SHIELD = 11, SLASH = 12, LINE = 13, DASHES = 14, RIBBON = 15, DANGER = 17;

float distanceAt(vec2 uv) {
    float z = texture(depthMap, uv).r * 2. - 1.;
    return 2. * nearFar.x * nearFar.y / (nearFar.y + nearFar.x - z * (nearFar.y - nearFar.x));
}

vec3 heat(float t) { // red, yellow, white
    return vec3(1., .42, .10) * smoothstep(0., .35, t) * 2. + vec3(1.6, 1.1, .35) * smoothstep(.3, .75, t) * 3. + vec3(1., 1.1, 1.2) * smoothstep(.75, 1., t) * 6.;
}

void main() {
    float behind = distanceAt(gl_FragCoord.xy / resolution) - dot(vPosition - eye, forward), soft = clamp(behind / max(vSettings.w, .001), 0., 1.);
#ifdef KIND
    const int kind = KIND;
#else
    int kind = int(vSettings.x + .5);
#endif
    vec2 p = vCorner;
    float r = length(p), along = p.x * .5 + .5, across = abs(p.y), angle = r > 0. ? atan(p.y, p.x) : 0.;
    float seed = vSettings.y, detail = vSettings.z;
    vec4 n = texture(noiseMap, p * .22 + vec2(seed * 13., seed * 7.)), n2 = texture(noiseMap, p * .55 + vec2(seed * 3., seed * 17.) + n.r * .12);
    if (kind == DANGER && behind < 0.)
        soft = .8 * smoothstep(.05, .3, -behind); // nothing that stands before a mark hides it
    if (soft <= 0.)
        discard; // after the textures, which need their neighbours
    vec3 tint = vColour.rgb, c = vec3(0);
    float strongest = max(tint.r, max(tint.g, tint.b)), cover = 0.;

    if (kind == GLOW) {
        c = tint * pow(max(1. - r, 0.), 2.5);
    } else if (kind == BEAM) { // white core, coloured sleeve
        float ends = fadeOut(.75, 1., abs(p.x));
        c = (tint * exp(-across * across * 9.) + vec3(strongest) * exp(-across * across * 90.)) * ends * fadeOut(.7, 1., across);
    } else if (kind == SMOKE) { // a ball lit by the key from outside and by fire from inside
        float density = fadeOut(.25, .86, r + (n.r - .5) * .75 + (n2.r - .5) * .45), lump = n.r * .6 + n2.r * .4;
        vec3 normal = normalize(right * p.x + up * p.y - forward * sqrt(max(.05, 1. - r * r)) * .8 + (lump - .5) * 1.2 * (right + up));
        float lit = dot(normal, keyDirection) * .5 + .5;
        c = vec3(.125, .118, .115) * (.15 + 2.7 * lump * lump) * (keyColour * lit * lit * .9 + vec3(.10, .14, .20));
        c += tint * pow(max(1. - r, 0.), 1.6) * smoothstep(.35, .75, lump) * 2.2;
        cover = density * vColour.a;
        c *= cover;
    } else if (kind == FIRE) {
        float h = clamp(.98 - (r * 1.05 + (n.r - .5) * .9 + (n2.r - .5) * .6) * 1.05 - detail * .45, 0., 1.);
        cover = smoothstep(.02, .22, h) * vColour.a;
        c = heat(h * (.55 + .9 * n2.r)) * tint * cover;
    } else if (kind == SHOCK) {
        float e = (r - .86) / detail, g = exp(-e * e) * (r < .86 ? 1. : .55) + .16 * smoothstep(.2, .86, r) * step(r, .86);
        c = tint * g * (.75 + .5 * n.r) * fadeOut(.97, 1., r);
        if (vSettings.w < .03) // it lies on the floor
            c *= fadeOut(1., 1.5, behind);
    } else if (kind == SPARK) { // bright head at the far end
        c = (tint + vec3(2.) * along * along * min(strongest, 1.)) * exp(-across * across * 5.) * raised(along, 1.6) * fadeOut(.9, 1., along);
    } else if (kind == CONE) {
        float wide = mix(.10, 1., along), y = across / wide;
        c = tint * exp(-y * y * 3.2) * fadeOut(.6, 1., y) * raised(1. - along, .9) / (.35 + 2.2 * wide) * 1.5 * smoothstep(0., .03, along) * (.7 + .6 * n.r);
    } else if (kind == STAR) {
        float rays = pow(abs(cos(angle * 2.5 + seed * 6.)), 14.) * .9 + pow(abs(cos(angle * 4. + seed * 20.)), 30.) * .6;
        float g = pow(max(1. - r, 0.), 3.) * 2. + rays * pow(max(1. - r, 0.), 1.5);
        c = tint * g + vec3(2.) * g * g * min(strongest, 1.);
    } else if (kind == RING) { // detail: number of dashes, 0 closed
        float g = fadeOut(.0, .035, abs(r - .93)) + .05 * smoothstep(.3, .93, r) * step(r, .93);
        if (detail > 0.)
            g *= fadeOut(.40, .42, abs(fract(angle / 6.2832 * detail) - .5));
        float deep = detail > 0. ? 8. : 1.; // a flyer's mark hangs in the air
        c = tint * g * fadeOut(deep, deep * 1.5, behind); // not beyond the edge of a deck
    } else if (kind == SHADOW) {
        cover = pow(max(1. - r, 0.), 2.) * vColour.a;
    } else if (kind == FLAME) { // engine: bright where it leaves the bell
        float y = across / (mix(1., .25, along) * (.85 + .3 * n.r)), core = exp(-y * y * 12.);
        c = (tint * exp(-y * y * 3.) + vec3(strongest) * core * .6) * raised(1. - along, 1.2) * smoothstep(0., .05, along);
        c *= .8 + .35 * sin(along * 40.) * (1. - along) * core;
    } else if (kind == SHIELD) {
        float rim = abs(r - .8), g = fadeOut(.2, .9, r) * .25 + exp(-rim * rim * 120.) * .9;
        c = tint * g * (.6 + .8 * n2.r) * fadeOut(.9, 1., r);
    } else if (kind == SLASH) { // the way of a blade
        float a = angle / 3.1416, rim = smoothstep(.55, .97, r) * fadeOut(.965, 1., r), fade = smoothstep(-.30, .45, a) * fadeOut(.45, .56, a);
        c = (tint * pow(rim, 2.5) + vec3(min(strongest, 1.2)) * pow(rim, 16.)) * fade * fade * (.6 + .8 * n.b);
    } else if (kind == LINE || kind == DASHES) {
        float shape = fadeOut(.6, 1., across);
        if (kind == DASHES)
            shape *= fadeOut(.42, .5, abs(fract(along * detail - seed) - .5) * 2.);
        cover = shape * vColour.a;
        c = tint * cover;
    } else if (kind == RIBBON) { // detail: 1 is fresh, 0 is gone
        c = (tint * exp(-across * across * 4.) + vec3(strongest) * exp(-across * across * 40.) * detail) * fadeOut(.7, 1., across) * detail * detail;
    } else if (kind == DANGER) { // detail: how full it is; seed: 0 for a disc, 1 for a lane
        float way = seed < .5 ? r : along, side = seed < .5 ? r : across, edge = seed < .5 ? .035 : .12;
        float inside = fadeOut(1. - edge, 1., side), rim = fadeOut(0., edge, abs(side - 1. + edge)), full = step(way, detail), front = full * smoothstep(detail - .12, detail, way);
        float whole = fadeOut(1., 1.5, behind); // not beyond the edge of a deck
        inside *= behind < 0. ? .5 : 1.; // what hides it stays easy to see
        cover = max(inside * (.22 + .20 * full), rim * .8) * whole;
        c = tint * (inside * (.05 + .15 * full + .15 * front) + rim * .9) * whole;
    }
    result = vec4(c * soft, cover * soft);
}
