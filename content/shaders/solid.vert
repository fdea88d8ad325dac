layout(location = 0) in vec3 position;
layout(location = 1) in vec4 normalAndJoint;
layout(location = 2) in vec4 face;
layout(location = 3) in vec4 kind; // tone, light, seed, surface and soft sides

uniform vec4 joints[96];
uniform mat4 view;

out vec3 vPosition;
out vec3 vLocal;
out vec3 vNormal;
out vec4 vFace;
out float vLight;
flat out ivec4 vKind;

invariant gl_Position;

void main() {
    int joint = int(normalAndJoint.w * 32767. + .5) * 3;
    vec4 a = joints[joint], b = joints[joint + 1], c = joints[joint + 2], p = vec4(position, 1);
    vPosition = vec3(dot(a, p), dot(b, p), dot(c, p));
    vec3 n = normalAndJoint.xyz;
    vNormal = vec3(dot(a.xyz, n), dot(b.xyz, n), dot(c.xyz, n));
    vLocal = position;
    vFace = face;
    vLight = kind.y;
    vKind = ivec4(kind * 255. + .5);
    gl_Position = view * vec4(vPosition, 1);
}
