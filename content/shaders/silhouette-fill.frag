// A flat shape with a brighter rim, where silhouette.frag has found hidden parts.
in vec2 uv;
flat in float strength;
out vec4 result;

uniform sampler2D source;
uniform vec2 rim; // its width as a share of the picture
uniform vec4 colour;

void main() {
    vec3 found = texture(source, uv).rgb;
    float hidden = found.g;
    if (hidden * strength <= 0.)
        discard;
    float inside = min(min(texture(source, uv + vec2(rim.x, 0)).r, texture(source, uv - vec2(rim.x, 0)).r),
        min(texture(source, uv + vec2(0, rim.y)).r, texture(source, uv - vec2(0, rim.y)).r));
    float cover = hidden * strength * colour.a * mix(1., found.b > 0. ? 0. : .72, inside);
    result = vec4(colour.rgb * mix(1., .45, inside) * cover, cover);
}
