// A flat shape with a brighter rim, where silhouette.frag has found hidden parts.
in vec2 uv;
out vec4 result;

uniform sampler2D source;
uniform float aspect;
uniform vec4 colour;

const float RIM = .0028, THIN = .022; // as shares of the picture's height

vec2 at(float x, float y) {
    return texture(source, uv + vec2(x / aspect, y)).rg;
}

void main() {
    float hidden = texture(source, uv).g;
    if (hidden <= 0.)
        discard;
    float inside = min(min(at(RIM, 0.).r, at(-RIM, 0.).r), min(at(0., RIM).r, at(0., -RIM).r));
    // What is thin, such as a blade, hides nothing that matters: most of the unit around it is seen.
    vec2 around = vec2(1, hidden);
    for (int i = 0; i < 8; i++)
        around += at(THIN * cos(float(i) * .7854), THIN * sin(float(i) * .7854));
    float cover = hidden * colour.a * mix(1., .72, inside) * smoothstep(.3, .7, around.g / around.r);
    result = vec4(colour.rgb * mix(1., .45, inside) * cover, cover);
}
