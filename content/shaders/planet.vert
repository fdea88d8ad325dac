layout(location = 0) in vec2 position;

uniform mat4 view;
uniform vec3 centre, right, up;
uniform float radius;

out vec3 vPosition;

void main() {
    vec2 corner = position * 1.25; // of one triangle that covers the disc and its air
    vPosition = centre + (right * corner.x + up * corner.y) * radius;
    gl_Position = view * vec4(vPosition, 1);
}
