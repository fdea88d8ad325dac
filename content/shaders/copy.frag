in vec2 uv;
out vec4 result;

uniform sampler2D source;
uniform bool flip;

void main() {
    result = texture(source, flip ? vec2(uv.x, 1. - uv.y) : uv);
}
