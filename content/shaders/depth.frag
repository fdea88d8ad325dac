#include noise.glsl
uniform float presence;

void main() {
    if (presence < 1. && grain(gl_FragCoord.xy) > presence)
        discard;
}
