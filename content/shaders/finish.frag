// From light to a picture: bloom, exposure, vignette, film curve, grain against banding.
in vec2 uv;
out vec4 result;

uniform sampler2D source, bloomMap;
uniform vec2 resolution, bloomPixel;
uniform float exposure, bloom, vignette, saturation;
uniform vec3 tint;
#if QUALITY == 0
const int samples = 1;
#else
uniform int samples; // a side: how much larger the source is
#endif
#ifdef SOFT
uniform sampler2D softMap, depthMap;
uniform vec2 nearFar, blur; // blur: sharp up to, soft from
#endif

vec3 film(vec3 c) {
    c = mat3(.59719, .07600, .02840, .35458, .90834, .13383, .04823, .01566, .83777) * c;
    c = (c * (c + .0245786) - .000090537) / (c * (.983729 * c + .4329510) + .238081);
    return clamp(mat3(1.60475, -.10208, -.00327, -.53108, 1.10813, -.07276, -.07367, -.00605, 1.07602) * c, 0., 1.);
}

void main() {
    vec3 shine = vec3(0);
#if QUALITY == 0
    shine = texture(bloomMap, uv).rgb;
#else
    for (int i = 0; i < 9; i++)
        shine += texture(bloomMap, uv + bloomPixel * (vec2(i % 3, i / 3) - 1.)).rgb / 9.;
#endif
    vec2 q = uv - .5;
    vec3 light = exposure * (1. - vignette * smoothstep(.12, .75, dot(q, q) * 1.6)) * tint * 1.25, sum = vec3(0);
    ivec2 corner = ivec2(floor(uv * resolution)) * samples;
    float there = 0., softness = 0.;
    vec3 soft = vec3(0);
#ifdef SOFT
    float z = texture(depthMap, uv).r * 2. - 1.;
    softness = smoothstep(blur.x, blur.y, 2. * nearFar.x * nearFar.y / (nearFar.y + nearFar.x - z * (nearFar.y - nearFar.x)));
    soft = texture(softMap, uv).rgb;
#endif
    for (int y = 0; y < samples; y++) {
        for (int x = 0; x < samples; x++) {
            vec4 c = texelFetch(source, corner + ivec2(x, y), 0);
            sum += film((mix(c.rgb, soft, softness) + shine * bloom) * light);
            there += min(c.a, 1.);
        }
    }
    sum /= float(samples * samples);
    there /= float(samples * samples);
    sum = max(mix(vec3(dot(sum, vec3(.25, .65, .10))), sum, saturation), 0.);
    float noise = fract(52.98 * fract(dot(gl_FragCoord.xy, vec2(.0671, .00584)))) - .5;
    vec3 shown = pow(sum, vec3(1. / 2.2)) + noise / 255.;
#ifdef CUT_OUT // multiplied by how much is there; what only shines covers as much as it is bright
    vec3 full = pow(sum / max(there, .001), vec3(1. / 2.2));
    vec3 colour = there > .001 ? full * there : max(shown - .07, 0.) * 1.1;
    result = vec4(colour, clamp(max(there, max(colour.r, max(colour.g, colour.b))), 0., 1.));
#else
    result = vec4(shown, 1);
#endif
}
