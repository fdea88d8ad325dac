// What the patterns below work on: a point of a surface before any light falls on it.
struct Surface {
    vec3 colour, glow;
    float rough, metal, open, height; // open: how much of the sky it sees
};

// The place on the face: metres, half size, and distance to the next hard edge.
struct Face {
    vec2 at, half_;
    float edge, pixel, seed;
    int soft; // sides that go over softly: 1 left, 2 right, 4 low, 8 high
    bool bevel, cap;
};

vec3 bend(vec3 normal, float height, vec3 p) {
#if QUALITY == 0
    return normal;
#else
    vec3 x = dFdx(p), y = dFdy(p), a = cross(y, normal), b = cross(normal, x);
    float d = dot(x, a);
    return unitOr(abs(d) * normal - sign(d) * (dFdx(height) * a + dFdy(height) * b), normal);
#endif
}

float boxDistance(vec2 p, vec2 half_) {
    vec2 q = abs(p) - half_;
    return max(q.x, q.y);
}

const float seam = .0022;

// Distance to the next panel line. Rectangles get a frame, a cut, hatches, labels and screws; sculpted plates a seam.
float panelLines(inout Surface s, Face f) {
    float line = 1e3;
    if (f.cap)
        return f.edge > .022 ? abs(f.edge - .026) : line;
    if (f.soft == 0) {
        vec2 h = f.half_;
        float narrow = min(h.x, h.y), wide = max(h.x, h.y), inset = clamp(narrow * .28, .014, .03), kind = fract(f.seed * 13.7);
        bool framed = narrow > .06 && kind < .75;
        if (framed)
            line = abs(f.edge - inset);
        if (wide > .09) { // one cut across the long side
            float share = (fract(f.seed * 7.13) - .5) * .9;
            float cut = h.x > h.y ? f.at.x - share * h.x : f.at.y - share * h.y;
            line = min(line, max(abs(cut), framed ? inset - f.edge : -1.));
        }
        if (narrow > .085 && kind > .3) { // hatch
            vec2 centre = h * vec2(fract(f.seed * 3.7) - .5, fract(f.seed * 5.9) - .5) * .9;
            float hatch = boxDistance(f.at - centre, vec2(.032, .02));
            line = min(line, abs(hatch));
            if (hatch < 0.)
                s.colour *= .86;
        }
        if (narrow > .055 && kind < .45) { // printed label
            vec2 label = f.at - vec2(h.x - inset - .030, -h.y + inset + .016);
            if (abs(label.x) < .022 && abs(label.y) < .008)
                s.colour = mix(s.colour, s.colour * .25, step(.42, hash2(floor(label / vec2(.0045, .0052)) + f.seed * 91.)) * fadeOut(.0015, .004, f.pixel) * .8);
        }
        if (narrow > .05) { // screws in the corners
            float screw = length(abs(f.at) - (h - vec2(inset * .5)));
            s.height += fadeOut(.004, .0075, screw) * .0015 * fadeOut(.0015, .0045, f.pixel);
            s.colour *= 1. - .35 * fadeOut(.006, .009, screw) * smoothstep(.003, .006, screw);
        }
        return line;
    }
    if ((f.soft & 3) != 3) { // a seam beside the hard edge, two close cuts across a long face
        if (f.edge < 1.)
            line = abs(f.edge - .020);
        float cut = f.at.x - (fract(f.seed * 9.7) - .5) * f.half_.x;
        if (f.half_.x > .07 && f.half_.x < 5.)
            line = min(line, abs(cut));
        if (f.half_.x > .10 && f.half_.x < 5.)
            line = min(line, abs(cut - .014) + .0006);
        return line;
    }
    return f.half_.y > .05 && f.half_.y < 20. ? abs(f.edge - min(.03, f.half_.y * .35)) : line; // round bodies: rings
}

// Lines thinner than a pixel fade instead of crawling.
float lineCover(float distance, float width, float pixel) {
    return (1. - smoothstep(width * .5, width * .5 + max(pixel, width * .6), distance)) * clamp(width * 2.2 / max(pixel, width), 0., 1.);
}

void paintVent(inout Surface s, Face f) {
    if (f.edge <= .012)
        return;
    float pitch = .030, t = fract(f.at.y / pitch), near = fadeOut(pitch * .12, pitch * .4, f.pixel);
    s.height += mix(0., -abs(t - .5) * .02, near);
    s.colour *= mix(.4, mix(.10, .9, smoothstep(.25, .75, t)), near);
    s.open *= mix(.6, 1., t);
    s.metal = .6;
}

vec3 hazard(vec2 p, float pixel) {
    float t = fract((p.x + p.y) * 7.);
    return mix(vec3(.035), vec3(.85, .42, .05), smoothstep(0., pixel * 7. + .02, abs(t - .5) - .25));
}

// Hull plates: a coarse grid, each cell cut again and again at random, and a finer one over half of it. No brickwork.
float hullPlates(inout Surface s, Face f, float contrast) {
    float tone = 0., line = 1e3;
    for (int layer = 0; layer < 2; layer++) {
        vec2 scale = (layer == 0 ? 1.15 : 4.6) * vec2(.62, 1.);
        vec2 u = f.at * scale + f.seed * 31. + float(layer) * 7.7, cell = floor(u), p = fract(u), low = vec2(0), high = vec2(1);
        float h = hash2(cell + float(layer) * 3.1);
        if (layer == 1 && h < .52)
            break;
        for (int i = 0; i < 4; i++) {
            h = fract(h * 37.17 + .137 * float(i + 1));
            if (i > 1 && h < .3)
                break;
            float cut = .28 + .44 * fract(h * 91.7);
            if (high.x - low.x > (high.y - low.y) * .95) {
                cut = mix(low.x, high.x, cut);
                if (p.x < cut) { high.x = cut; h = fract(h * 13.3 + .21); } else { low.x = cut; h = fract(h * 17.9 + .43); }
            } else {
                cut = mix(low.y, high.y, cut);
                if (p.y < cut) { high.y = cut; h = fract(h * 11.1 + .37); } else { low.y = cut; h = fract(h * 19.3 + .11); }
            }
        }
        vec2 edge = min(p - low, high - p) / scale;
        line = min(line, min(edge.x, edge.y));
        tone += (fract(h * 57.3) - .5) * (layer == 0 ? .50 : .34);
    }
    float width = .006;
    float groove = (1. - smoothstep(width * .5, width * .5 + max(f.pixel, width), line)) * clamp(width * 2. / max(f.pixel, width), 0., 1.);
    s.colour *= 1. + tone * contrast;
    s.rough = clamp(s.rough + tone * .35, .15, 1.);
    s.height -= groove * .0035 * fadeOut(.0015, .0065, f.pixel);
    return groove;
}

void litWindows(inout Surface s, Face f) {
    vec2 pitch = vec2(.055, .085), cell = floor(f.at / pitch), p = (fract(f.at / pitch) - .5) * pitch;
    float on = step(.52, hash2(floor(cell * vec2(.14, 1.)) + f.seed * 77.)) * step(.25, hash2(cell + f.seed * 50.));
    float pane = fadeOut(-f.pixel * .7, f.pixel * .7 + .002, boxDistance(p, vec2(.014, .009)));
    pane = mix(pane, .10, smoothstep(.02, .07, f.pixel));
    if (f.edge <= .03)
        return;
    s.glow += mix(vec3(1., .72, .38), vec3(.6, .85, 1.), step(.8, hash2(cell.yx + 3.))) * pane * on * 2.6;
    s.colour *= 1. - .5 * pane;
}

// Edges catch light and lose their paint; streaks run down; nothing is quite of one colour.
void wearDown(inout Surface s, Face f, float wear, float upright) {
    vec4 coarse = texture(noiseMap, f.at * .9 + f.seed * vec2(17.3, 7.7)), fine = texture(noiseMap, f.at * 3.1 + f.seed * vec2(5.1, 11.3));
    float edge = f.bevel ? 1. : fadeOut(.0, .012, f.edge);
    float bare = smoothstep(.62 - .32 * wear, .78 - .32 * wear, fine.r * .55 + fine.g * .3 + coarse.r * .25) * edge * wear;
    float scratch = smoothstep(.45, .8, coarse.a) * .35 * wear * step(f.edge, .4);
    s.colour *= 1. + .20 * edge * (1. - bare);
    s.colour *= mix(1., .80 + .32 * coarse.r, .75);
    s.colour *= 1. - .22 * wear * smoothstep(.45, .85, coarse.b) * fadeOut(-.2, .5, upright);
    s.rough = clamp(s.rough + (coarse.r - .5) * .22 + (fine.g - .5) * .08, .08, 1.);
    s.colour = mix(s.colour, vec3(.34, .33, .32), clamp(bare * .85 + scratch * .4, 0., 1.));
    s.metal = mix(s.metal, .9, bare);
    s.rough = mix(s.rough, .38, bare);
    s.height += (coarse.r * .0012 + fine.r * .0004) * .5;
}

// Floors live in the model's own metres, not on faces, so that paint lies where the author put it.
// Gives the groove between tiles.
float paintFloor(inout Surface s, vec2 p, float pixel, bool deck, float paint, vec3 paintColour) {
    float size = deck ? 1.5 : 2.;
    vec4 broad = texture(noiseMap, p * .11), middle = texture(noiseMap, p * .53 + .3), fine = texture(noiseMap, p * 1.9);
    vec2 tile = floor(p / size), inTile = (fract(p / size) - .5) * size;
    float width = .012, tone = hash2(tile + 4.);
    float groove = (1. - smoothstep(width * .4, width * .4 + max(pixel, .006), size * .5 - max(abs(inTile.x), abs(inTile.y)))) * clamp(width * 2. / max(pixel, width), 0., 1.);
    s.colour *= .82 + .36 * tone;
    if (deck && tone > .55) { // some tiles are laid in smaller plates
        vec2 small = p / size * vec2(2., 4.), inSmall = (fract(small) - .5) * size * vec2(.5, .25);
        s.colour *= .88 + .24 * hash2(floor(small));
        float edge = min(size * .25 - abs(inSmall.x), size * .125 - abs(inSmall.y));
        groove = max(groove, .6 * (1. - smoothstep(.004, .004 + max(pixel, .005), edge)));
    }
    s.colour *= .90 + .20 * broad.r;
    s.rough = clamp(s.rough + (middle.r - .5) * .30 + (broad.r - .5) * .10, .07, .95);
    s.colour *= 1. - .25 * smoothstep(.4, .8, fine.a);
    paint *= mix(.3, 1., smoothstep(.25, .5, middle.r * .6 + fine.r * .4));
    s.colour = mix(s.colour, paintColour * .75, paint * .85);
    s.rough = mix(s.rough, .45, paint * .6);
    s.colour *= 1. - .7 * groove;
    s.open *= 1. - .5 * groove;
    s.height = -groove * .006 * fadeOut(.002, .008, pixel) + (fine.r * .0006 + fine.g * .0003) * clamp(.02 / pixel, 0., 1.);
    return groove;
}

// Dust, stone or ice that nobody built: lighter where it is level, broken where it is steep.
void paintGround(inout Surface s, vec3 p, vec3 normal, float pixel, float coarse) {
#if QUALITY == 0
    vec2 aslant = p.xz + p.y * .7; // so that nothing is drawn out where it is steep
    vec4 broad = texture(noiseMap, p.xz * .031), middle = texture(noiseMap, p.xz * .17 + .3), fine = texture(noiseMap, aslant * .71), grain = texture(noiseMap, aslant * 2.9);
#else
    vec3 weight = pow(abs(normal), vec3(4.));
    weight /= weight.x + weight.y + weight.z;
    vec3 q = p + .35 * texture(noiseMap, p.xz * .07).rgb;
    vec4 broad = texture(noiseMap, q.xz * .031), middle = texture(noiseMap, q.xz * .17 + .3) * weight.y + texture(noiseMap, q.yz * .17) * weight.x + texture(noiseMap, q.xy * .17) * weight.z;
    vec4 fine = texture(noiseMap, q.xz * .71) * weight.y + texture(noiseMap, q.yz * .71) * weight.x + texture(noiseMap, q.xy * .71) * weight.z;
    vec4 grain = texture(noiseMap, q.xz * 2.9) * weight.y + texture(noiseMap, q.yz * 2.9) * weight.x + texture(noiseMap, q.xy * 2.9) * weight.z;
    vec2 aslant = mat2(.78, .62, -.62, .78) * q.xz; // two scales laid across each other hide the tile
    float over = smoothstep(.35, .65, texture(noiseMap, aslant * .023 + .6).r);
    middle = mix(middle, texture(noiseMap, aslant * .117 + .1), over * weight.y);
    fine = mix(fine, texture(noiseMap, aslant * .533 + .7), (1. - over) * weight.y);
#endif
    float steep = fadeOut(.62, .92, normal.y);
    s.colour *= (.70 + .55 * broad.r) * (.68 + .62 * middle.r) * (.70 + .58 * fine.r) * (.86 + .28 * grain.r);
    float pebble = smoothstep(.70, .78, grain.r * .6 + fine.g * .4);
    s.colour *= 1. - .35 * pebble;
    s.colour *= mix(1., .62, steep);
    s.open *= .82 + .18 * fine.r;
    s.rough = clamp(s.rough + (middle.r - .5) * .2 + (fine.g - .5) * .15, .08, 1.);
    s.height = (middle.r * .16 * clamp(.03 / pixel, 0., 1.) + (fine.r * .07 + grain.r * .016 + pebble * .012) * clamp(.010 / pixel, 0., 1.)) * coarse;
}
