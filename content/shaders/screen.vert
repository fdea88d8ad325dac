layout(location = 0) in vec2 position;
out vec2 uv;

void main() {
    uv = position * .5 + .5;
    gl_Position = vec4(position, 1, 1);
}
