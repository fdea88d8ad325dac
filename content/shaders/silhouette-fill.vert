layout(location = 0) in vec2 position;
out vec2 uv;
flat out float strength;

uniform sampler2D source;
uniform vec4 area; // where the unit may be: a corner and the size

const int PROBES = 16; // a side

void main() {
    uv = position * .5 + .5;
    gl_Position = vec4(position, .99999, 1);
    // A unit that is nearly whole is not lost from sight. Without this, every blade that crosses it would be painted.
    vec2 sum = vec2(.001, 0);
    for (int i = 0; i < PROBES * PROBES; i++)
        sum += textureLod(source, area.xy + area.zw * (vec2(i % PROBES, i / PROBES) + .5) / float(PROBES), 0.).rg;
    strength = smoothstep(.05, .2, sum.g / sum.r);
}
