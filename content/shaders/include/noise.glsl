float hash2(vec2 p) {
    vec3 q = fract(vec3(p.xyx) * .1031);
    q += dot(q, q.yzx + 33.33);
    return fract((q.x + q.y) * q.z);
}

float hash3(vec3 p) {
    p = fract(p * .1031);
    p += dot(p, p.zyx + 31.32);
    return fract((p.x + p.y) * p.z);
}

// The same for every picture, but never in rows: turns banding into grain.
float grain(vec2 pixel) {
    return fract(52.9829189 * fract(dot(pixel, vec2(.06711056, .00583715))));
}

float valueNoise(vec3 p) {
    vec3 i = floor(p), f = fract(p);
    f = f * f * f * (f * (f * 6. - 15.) + 10.);
    return mix(
        mix(mix(hash3(i), hash3(i + vec3(1, 0, 0)), f.x), mix(hash3(i + vec3(0, 1, 0)), hash3(i + vec3(1, 1, 0)), f.x), f.y),
        mix(mix(hash3(i + vec3(0, 0, 1)), hash3(i + vec3(1, 0, 1)), f.x), mix(hash3(i + vec3(0, 1, 1)), hash3(i + vec3(1, 1, 1)), f.x), f.y), f.z);
}

const mat3 octaveTurn = mat3(.00, .80, .60, -.80, .36, -.48, -.60, -.48, .64);

float clouds(vec3 p, int octaves) {
#if QUALITY == 0
    octaves = min(octaves, 4);
#endif
    float sum = 0., share = .5;
    for (int i = 0; i < octaves; i++) {
        sum += share * valueNoise(p);
        p = octaveTurn * p * 2.03 + 7.1;
        share *= .5;
    }
    return sum;
}
