layout(location = 0) in vec3 position;
layout(location = 1) in vec2 corner;
layout(location = 2) in vec4 colour;
layout(location = 3) in vec4 settings; // kind, seed, detail, softness

uniform mat4 view;

out vec3 vPosition;
out vec2 vCorner;
out vec4 vColour;
out vec4 vSettings;

void main() {
    vPosition = position;
    vCorner = corner;
    vColour = colour;
    vSettings = settings;
    gl_Position = view * vec4(position, 1);
}
