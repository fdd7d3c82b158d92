/*
 * Builds materials out of two shader sources and a number whose bits become #defines in front of
 * them. Material looks for one that was made before; otherwise AddPrograms finds or compiles its
 * programs, and the same bits set textures, culling, blending and depth. Values shared by the
 * programs go through SetInAll, which writes them into the parameter sets in All and keeps the
 * setter in Shared, so that programs made later start with them too. The shadow map reaches old
 * and new materials in the same way, by ShadowUnits and shadowMap. Forget has to run while a
 * texture still has its name.
 */
#include "Shaders.h"

#include <unordered_map>

#include "Engine/Models/TilePatches.h"
#include "Item.h"

namespace {
    // Light is worked out at the corners; only the look into the shadow map is left for the texels. Without a graphics
    // card this is what makes the difference. The layer of the tile texture travels with u, which never passes 32.
    constexpr const char* VertexSource = R"(
in vec4 vertex, normal, uv1, uv2, colour; in vec2 uv0;
out vec4 a, b, c;            // steady light and fog; sunlight and u; place in the shadow map and v
uniform mat4 toPicture, toShadow;
uniform vec4 place;          // of the batch: origin and unit
uniform vec4 look;           // share of the fog, alpha, glow (below 0 its own lights are out), how far it lies below what casts its shadow
uniform vec4 paint;          // multiplies the tint
uniform vec4 stretch;        // of a picture: scale and offset
uniform vec3 toSun, sun, sky, ground, eye, fog;
uniform vec4 edge;           // the light along the edges of figures, and how wide it is: a share of half the picture's height
uniform vec2 hour;           // how much the maps' lamps count, and what is left of the day
#ifdef BONES
uniform mat3x4 bones[PARTS];
uniform vec4 lights[LIGHTS];  // two of each part, as Item::Light has them
#endif
#ifdef LAMPS
out vec3 d, e, f;            // place, normal, squared tint
#endif
#ifdef SHINING
out vec3 g;                  // place in the part, a little below its face
#endif
float hazeAt(float distance) { return clamp((distance - fog.x) / (fog.y - fog.x), 0., 1.); }
float fogAt(float distance) { float f = hazeAt(distance); return f * (2. - f) * fog.z; }
void main() {
#if defined(FINISH)
    b = vec4(vertex.xy * .5 + .5, 0., 0.); gl_Position = vec4(vertex.xy, 0., 1.);
#elif defined(STRETCHED)
    b = vec4(vertex.x * .5 + .5, .5 - vertex.y * .5, 0., 0.); gl_Position = vec4(vertex.xy, 0., 1.);
#elif defined(SKY)
    a = colour; gl_Position = (toPicture * vec4(eye + vertex.xyz * 100., 1.)).xyww; gl_Position.z *= .99999;
#elif defined(CANVAS)
    a = colour; b = vec4(uv0.x, 1. - uv0.y, 0., 0.); gl_Position = vec4(vertex.x * place.x - 1., 1. - vertex.y * place.y, 0., 1.);
#elif defined(EDGE)
    // The figure once more, a little behind itself and wider by a hair: what looks out at its sides and above is the light of the sky.
    mat3x4 bone = bones[int(vertex.w)]; vec3 local = vertex.xyz * place.w + place.xyz, p = vec4(local, 1.) * bone, outward = vec4(local.x, 0., local.z, 0.) * bone;
    vec3 right = vec3(toPicture[0][0], toPicture[1][0], toPicture[2][0]), up = vec3(toPicture[0][1], toPicture[1][1], toPicture[2][1]);
    vec2 aside = vec2(dot(right, outward) / length(right), dot(up, outward) / length(up)); aside = aside / max(length(aside), .02) + vec2(0., .7);
    float away = distance(p, eye), zoom = length(up) / 1.8;
    float lit = .5 + .2 * dot(outward, toSun) * inversesqrt(dot(outward, outward) + .0001);
    a = vec4(edge.rgb, lights[int(vertex.w) * 2 + 1].w * smoothstep(6., 18., away / zoom) * (1. - fogAt(away) * .5) * lit); b = c = vec4(0.);
    gl_Position = toPicture * vec4(p + normalize(p - eye) * .3, 1.);
    gl_Position.xy += aside * vec2(length(right) / length(up), 1.) * edge.w * gl_Position.w;
#elif defined(LOOSE)
    a = uv1; b = vec4(uv2.rgb * 2., uv0.x); c = vec4(uv2.a, 1. - uv0.y, fogAt(distance(vertex.xyz, eye)) * .35, 0.); gl_Position = toPicture * vec4(vertex.xyz, 1.);
#else
    vec3 p, n = normal.xyz / 127.; vec4 arriving = vec4(0., 0., 0., 1.);
  #ifdef PICTURED
    vec2 uv = uv0 / 2048. * vec2(stretch.x, -stretch.y) + stretch.zw;
  #else
    vec2 uv = uv0 / 2048.; uv.x += (normal.w < 0. ? normal.w + 256. : normal.w) * 64.;
  #endif
  #ifdef SHINING
    g = vertex.xyz * place.w + place.xyz - n * .004;
  #endif
  #ifdef BONES
    arriving = lights[int(vertex.w) * 2]; mat3x4 bone = bones[int(vertex.w)]; p = vec4(vertex.xyz * place.w + place.xyz, 1.) * bone; n = normalize(vec4(n, 0.) * bone);
    float night = 1. - hour.y; arriving.a *= 1. + 2. * night;  // whoever moves stands out from dark land
    arriving.rgb *= max(.25 + .75 * dot(n, lights[int(vertex.w) * 2 + 1].xyz), 0.) * (.4 + .6 * uv1.a);  // no rays are sent: what lies in corners gets less
  #else
    p = vertex.xyz * place.w + place.xyz;
  #endif
  #ifdef DEPTH
    b = vec4(0., 0., 0., uv.x); c = vec4(uv.y);
    gl_Position = toShadow * vec4(p, 1.);
  #else
    vec3 tint = uv1.rgb * 1.5 * paint.rgb; tint *= tint;
    if (look.x < .65) tint *= mix(.4, 1.2, smoothstep(.45, .8, hour.y));  // clouds and birds, which the air hides least, are white by day and dark before the night sky
    float dark = uv2.a * max(-look.z, 0.); tint *= 1. - .9 * dark;
    float shade = uv1.a * arriving.a, glow = max(uv2.a - dark, look.z), fogged = fogAt(distance(p, eye)) * look.x;
  #ifdef CLEAR
    float end = hazeAt(distance(p, eye)); fogged += (1. - fogged) * end * end * end;  // the sea runs out into the sky
  #endif
    vec3 k = tint * (1. - fogged), lamps = uv2.rgb * 1.5 + arriving.rgb;
    // At night lamps count more. Where many shine together that adds up to little; without shade are windows, which shine themselves.
    float many = max(lamps.r, max(lamps.g, lamps.b)) * max(hour.x - 1., 0.) * min(uv1.a * 50., 1.); lamps *= hour.x * inversesqrt(1. + many * many);
    #ifdef UNLIT
    a = vec4(k, fogged); b = vec4(0., 0., 0., uv.x);
    #else
    vec3 passed = sun * .42 + sky * 1.45 * smoothstep(.45, 1., hour.y);  // by clouds and whatever else hardly shines: what shines on them
    a = vec4(k * mix(mix(ground, sky, n.y * .5 + .5) * shade + lamps, mix(passed, vec3(1.25), smoothstep(.45, .65, glow)), glow), fogged);
    b = vec4(k * sun * max(dot(n, toSun), 0.) * (.6 + .4 * uv1.a) * (1. - glow), uv.x);
    #endif
    c = vec4(0., 0., 0., uv.y);
    #ifdef SHADOWS
    c.xyz = (toShadow * vec4(p + n * (.05 + look.w * max(n.y, 0.)) + toSun * .03, 1.)).xyz * .5 + .5;
    #endif
    gl_Position = toPicture * vec4(p, 1.);
    #ifdef LAMPS
    d = p; e = n; f = k * (1. - glow);
    #endif
  #endif
#endif
})";

    // The vertex program adds 64 to u for each layer. With layer 3 and u at -2, b.w is 190:
    // floor(206 / 64) gives 3 again, and 190 - 192 gives -2. Texels of models are squared before
    // light is applied and the root is taken at the end, so light adds up in linear values. For
    // FINISH, depth 0 gives the near plane and 1 the far one; focused at 10 with a focal length of
    // 30, something 20 away is read from level .5 * 30 / 10 = 1.5.
    constexpr const char* PixelSource = R"(
in vec4 a, b, c; out vec4 result;
uniform sampler2DArray tiles; uniform sampler2D picture; uniform sampler2DShadow shadow;
uniform vec4 look, paint; uniform vec3 horizon; uniform vec2 drift;  // horizon: as light; drift: of small waves
#ifdef FINISH
uniform sampler2D depth;
#endif
#ifdef LAMPS
in vec3 d, e, f; uniform vec4 lampPlaces[LAMPCOUNT], lampColors[LAMPCOUNT];  // place and reach, color
#endif
#ifdef SHINING
in vec3 g; uniform vec4 shine, waves;  // light and power; waves a meter along and up, share of chance, where they are
#endif
void main() {
#if defined(FINISH)  // look: focus distance, focal length, bloom; paint: near and far plane. The picture's levels are ever more blurred.
    float away = paint.x * paint.y / (paint.y - texture(depth, b.xy).r * (paint.y - paint.x));
    result = vec4(textureLod(picture, b.xy, clamp(abs(1. - look.x / away) * look.y / 10., 0., 3.)).rgb, 1.);
    if (look.z > 0.) {
        vec3 around = (textureLod(picture, b.xy, 3.).rgb + textureLod(picture, b.xy, 4.).rgb + textureLod(picture, b.xy, 5.).rgb) / 3.;
        result.rgb += around * max(dot(around, vec3(.3, .6, .1)) - .8, 0.);
    }
#elif defined(STRETCHED)
    result = texture(picture, b.xy);
#elif defined(SKY) || defined(EDGE)
    result = a;
#elif defined(CANVAS)
    result = texture(picture, b.xy) * a;
#elif defined(LOOSE)
    vec4 texel = texture(picture, vec2(b.w, c.y));
    vec3 paint = texel.rgb * a.rgb;
  #ifdef ADDITIVE
    result = vec4(paint, texel.a * a.a);
  #else
    #ifdef CLEAR
    if (texel.a < .01) discard;
    #else
    if (texel.a < .5) discard;
    #endif
    paint *= paint;
    result = vec4(sqrt(clamp(mix(mix(paint * b.rgb, paint, c.x), horizon, c.z), 0., 1.)), texel.a * a.a);
  #endif
#elif !defined(DEPTH) || defined(CUT)
  #ifdef PICTURED
    vec4 texel = texture(picture, vec2(b.w, c.w));
  #else
    float layer = floor((b.w + 16.) / 64.);
    vec2 uv = vec2(b.w - layer * 64., c.w) / 8.;
    vec4 texel = texture(tiles, vec3(uv, layer), -.6);
    #if defined(CLEAR) && !defined(BONES)
    // The texels of the sea, which is known by its share of the fog, are nearly a meter wide: from close by they would be slabs.
    // There the same waves lie on it small, and run.
    float away = 1. / gl_FragCoord.w; vec2 dx = dFdx(uv) * 6., dy = dFdy(uv) * 6.;
    if (look.x == .75 && away < 30.) texel = mix(textureGrad(tiles, vec3(uv * 9. + drift, layer), dx, dy), texel, smoothstep(8., 30., away));
    #endif
  #endif
  #ifdef CUT
    if (texel.a < .5) discard;
  #endif
  #ifndef DEPTH
    float lit = 1.;
  #ifdef SHADOWS
    if (all(lessThan(abs(c.xyz - .5), vec3(.5)))) lit = texture(shadow, c.xyz);
  #endif
    vec3 light = a.rgb + b.rgb * lit;
  #ifdef LAMPS
    for (int i = 0; i < LAMPCOUNT; i++) {
        vec3 way = lampPlaces[i].xyz - d; float far = length(way), near = max(0., 1. - far / lampPlaces[i].w);
        light += f * lampColors[i].rgb * near * near * (.25 + .75 * max(0., dot(e, way / max(far, .01))));
    }
  #endif
    vec3 seen = texel.rgb * texel.rgb * light;
  #ifdef SHINING  // in blocks of two texels and four steps of brightness; the paint below keeps its form
    vec3 block = floor(g * 32.);
    float chance = fract(sin(dot(block, vec3(12.99, 78.23, 37.72))) * 43758.55), wave = (block.z * waves.x + block.y * waves.y) / 32. + chance * waves.z - waves.w;
    float band = floor(2. + 1.99 * cos(wave * 6.2832)) / 3., power = shine.a * (.06 + .74 * band * band);  // between the bands it looks as it did
    seen = seen * (1. - .6 * power) + shine.rgb * (.2 + .6 * texel.rgb) * power;
  #endif
  #ifdef FADING
    result = vec4(sqrt(clamp(seen + horizon * a.w, 0., 1.)), paint.w * look.y);
  #else
    result = vec4(sqrt(clamp(seen + horizon * a.w, 0., 1.)), texel.a * look.y);
  #endif
  #endif
#endif
})";

    // GLSL wants #version ahead of all else, so the switches follow it and the source, which has
    // no version line, comes last. Bones | Cut, which is 5, gives BONES and CUT. OneBody has no
    // name here, since it changes only the passes of a material and not what the programs do.
    std::string Defines(unsigned switches, bool depthOnly) {
        // clang-format off
        static constexpr std::pair<unsigned, const char*> names[] = {
            {Shaders::Bones, "BONES"}, {Shaders::Shadows, "SHADOWS"}, {Shaders::Cut, "CUT"},
            {Shaders::Clear, "CLEAR"}, {Shaders::Lamps, "LAMPS"}, {Shaders::Sky, "SKY"},
            {Shaders::Canvas, "CANVAS"}, {Shaders::Loose, "LOOSE"}, {Shaders::Additive, "ADDITIVE"},
            {Shaders::Pictured, "PICTURED"}, {Shaders::Unlit, "UNLIT"}, {Shaders::Finish, "FINISH"},
            {Shaders::Shining, "SHINING"}, {Shaders::Fading, "FADING"}, {Shaders::Stretched, "STRETCHED"},
            {Shaders::Edge, "EDGE"}};
        // clang-format on
        std::string text = "#version 330 core\n";
        // The sizes of the arrays in the programs come from the same constants that the engine
        // uses. Each part has two lights: part 3 reads lights 6 and 7.
        text += "#define PARTS " + std::to_string(Shaders::MostParts) + "\n";
        text += "#define LIGHTS " + std::to_string(Shaders::MostParts * 2) + "\n";
        text += "#define LAMPCOUNT " + std::to_string(Shaders::MostLamps) + "\n";
        for (const auto& [bit, name] : names)
            if (switches & bit) text += std::string("#define ") + name + " 1\n";
        // DEPTH is no switch of its own, because one material holds both kinds of program.
        return depthOnly ? text + "#define DEPTH 1\n" : text;
    }

    // Loaded at the first call and kept from then on; later calls return the same texture, so the
    // tiles must be loadable by the time the first material without a picture is made.
    const Ogre::TexturePtr& TileTexture() {
        static const Ogre::TexturePtr texture = [] {
            const TilePatches patches = TilePatches::Load();
            // The library counts the smaller levels apart from the full one, hence Levels - 1.
            const Ogre::TexturePtr made = Ogre::TextureManager::getSingleton().createManual("tiles", Ogre::RGN_DEFAULT,
                Ogre::TEX_TYPE_2D_ARRAY, TilePatches::Side, TilePatches::Side, unsigned(patches.layers),
                TilePatches::Levels - 1, Ogre::PF_BYTE_RGBA, Ogre::TU_STATIC_WRITE_ONLY);
            // Each level halves the side, so level 2 has a quarter of it, but the number of layers
            // stays the same in all. The cast is there because PixelBox takes a pointer that isn't
            // const; the texels are only read.
            for (int level = 0; level < TilePatches::Levels; level++) {
                const auto side = unsigned(TilePatches::Side >> level);
                auto* texels = const_cast<uint8_t*>(patches.levels[size_t(level)].data());
                const Ogre::PixelBox layers(side, side, unsigned(patches.layers), Ogre::PF_BYTE_RGBA, texels);
                made->getBuffer(0, size_t(level))->blitFromMemory(layers);
            }
            return made;
        }();
        return texture;
    }

    // An empty texture stands for the tiles. The unit takes the next free number in the pass, and
    // the programs look for their tiles or picture at 0, so this has to be the first unit that is
    // added.
    void AddTexture(Ogre::Pass& pass, unsigned switches, const Ogre::TexturePtr& texture) {
        Ogre::TextureUnitState* unit = pass.createTextureUnitState();
        unit->setTexture(texture ? texture : TileTexture());
        // Canvas and stretched pictures are smoothed. The rest keep hard texels; only the tiles
        // mix between their smaller levels, while other textures are read at full size.
        if (switches & (Shaders::Canvas | Shaders::Stretched))
            unit->setTextureFiltering(Ogre::FO_LINEAR, Ogre::FO_LINEAR, Ogre::FO_NONE);
        else unit->setTextureFiltering(Ogre::FO_POINT, Ogre::FO_POINT, texture ? Ogre::FO_NONE : Ogre::FO_LINEAR);
        // Pictured models keep the library's wrapping, because the vertex program turns v round:
        // with a stretch of 1, 1, 0, 0 a v of .25 becomes -.25, which wraps to .75. Other textures
        // of their own are clamped, so that their edges don't take color from the opposite side.
        if (texture && !(switches & Shaders::Pictured))
            unit->setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);
    }

    // The units belong to their passes. Forget takes them out before it removes a material, or
    // SetShadowMap would write through pointers to units that are gone.
    std::vector<Ogre::TextureUnitState*>& ShadowUnits() {
        static std::vector<Ogre::TextureUnitState*> units;
        return units;
    }
    // Kept for materials that are made after the map was set.
    Ogre::TexturePtr shadowMap;
}

// Holds the parameter sets of the passes that AddPrograms has dressed. It is never deleted, so it
// takes no part in the destruction of statics at exit.
std::vector<Ogre::GpuProgramParametersSharedPtr>& Shaders::All() {
    static auto& all = *new std::vector<Ogre::GpuProgramParametersSharedPtr>;
    return all;
}

// Gives a pass its vertex and pixel program. Programs are shared by name between materials, but
// each pass has parameters of its own, so even where both programs are found again two more sets
// go into All.
void Shaders::AddPrograms(Ogre::Pass& pass, unsigned switches, bool depthOnly) {
    auto& manager = Ogre::HighLevelGpuProgramManager::getSingleton();
    const std::string defines = Defines(switches, depthOnly);
    const std::string look = std::to_string(switches) + (depthOnly ? " depth" : "");
    for (const bool vertex : {true, false}) {
        const std::string name = (vertex ? "vertex " : "pixel ") + look;
        // Compiled once for each name, such as "vertex 5" or "pixel 5 depth". The name must tell
        // apart whatever changes the source.
        if (!manager.getByName(name)) {
            const auto kind = vertex ? Ogre::GPT_VERTEX_PROGRAM : Ogre::GPT_FRAGMENT_PROGRAM;
            const auto program = manager.createProgram(name, Ogre::RGN_DEFAULT, "glsl", kind);
            program->setSource(defines + (vertex ? VertexSource : PixelSource));
            program->load();
        }
        vertex ? pass.setVertexProgram(name) : pass.setFragmentProgram(name);
        const auto parameters = vertex ? pass.getVertexProgramParameters() : pass.getFragmentProgramParameters();
        // Has to come before the values are set. Most variants lack some of these names, and
        // without this the library throws at the first one missing; SetInAll counts on it too.
        parameters->setIgnoreMissingParams(true);
        parameters->setNamedAutoConstant("toPicture", Ogre::GpuProgramParameters::ACT_VIEWPROJ_MATRIX);
        if (vertex && switches & Bones)
            parameters->setNamedAutoConstant("bones", Ogre::GpuProgramParameters::ACT_WORLD_MATRIX_ARRAY_3x4);
        // ACT_CUSTOM asks the thing being drawn for its value under the given number. So one
        // material serves many items, each with its own place, look and paint.
        parameters->setNamedAutoConstant("place", Ogre::GpuProgramParameters::ACT_CUSTOM, Item::Place);
        parameters->setNamedAutoConstant("look", Ogre::GpuProgramParameters::ACT_CUSTOM, Item::Look);
        parameters->setNamedAutoConstant("paint", Ogre::GpuProgramParameters::ACT_CUSTOM, Item::Paint);
        parameters->setNamedAutoConstant("lights", Ogre::GpuProgramParameters::ACT_CUSTOM, Item::Lights);
        parameters->setNamedAutoConstant("stretch", Ogre::GpuProgramParameters::ACT_CUSTOM, Item::Stretch);
        parameters->setNamedAutoConstant("shine", Ogre::GpuProgramParameters::ACT_CUSTOM, Item::Shine);
        parameters->setNamedAutoConstant("waves", Ogre::GpuProgramParameters::ACT_CUSTOM, Item::Waves);
        // These are numbers of texture units, in the order in which Material adds them. Two names
        // can share a number because no variant reads both: tiles or picture, shadow or depth.
        parameters->setNamedConstant("tiles", 0);
        parameters->setNamedConstant("picture", 0);
        parameters->setNamedConstant("shadow", 1);
        parameters->setNamedConstant("depth", 1);
        // Brings the new set up to the values shared so far; later ones reach it through All.
        for (const auto& [name, set] : Shared()) set(*parameters);
        All().push_back(parameters);
    }
    pass.setLightingEnabled(false);
    pass.setMaxSimultaneousLights(0);
}

// Returns the material for these switches and this texture, and makes it if there is none. Canvas
// with a texture called "page" is kept as "look 64 page". The depth texture isn't part of the
// name, so a color texture must come with the same depth each time, or the first one stays in use;
// PictureFinisher makes the two as a pair under a new number.
Ogre::MaterialPtr Shaders::Material(unsigned switches, const Ogre::TexturePtr& texture, const Ogre::TexturePtr& depth) {
    static auto& plain = *new std::unordered_map<unsigned, Ogre::MaterialPtr>;  // without a texture of their own
    // Spares the frequent case from putting a name together and searching for it.
    if (!texture)
        if (const auto made = plain.find(switches); made != plain.end()) return made->second;
    const std::string name = "look " + std::to_string(switches) + (texture ? " " + texture->getName() : "");
    if (const auto made = Ogre::MaterialManager::getSingleton().getByName(name, Ogre::RGN_DEFAULT)) return made;

    const auto material = Ogre::MaterialManager::getSingleton().create(name, Ogre::RGN_DEFAULT);
    Ogre::Pass& pass = *material->getTechnique(0)->getPass(0);
    AddPrograms(pass, switches, false);
    // These are faces on the screen, effects or sky. They are seen from both sides and get no
    // depth technique.
    const bool flat = switches & (Canvas | Loose | Sky | Finish | Stretched);
    pass.setCullingMode(flat || switches & Cut ? Ogre::CULL_NONE : Ogre::CULL_CLOCKWISE);
    // Must stand before the shadow unit, so that this one gets number 0 and the shadow map 1.
    if (!(switches & Sky)) AddTexture(pass, switches, texture);
    if (switches & Shadows) {
        Ogre::TextureUnitState* unit = pass.createTextureUnitState();
        unit->setTextureFiltering(Ogre::FO_LINEAR, Ogre::FO_LINEAR, Ogre::FO_NONE);
        unit->setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);
        // The card compares rather than returning the depth: 1 where the place lies no deeper than
        // the map says, otherwise 0. Linear filtering mixes the results of neighboring texels,
        // which softens the edge of a shadow.
        unit->setTextureCompareEnabled(true);
        unit->setTextureCompareFunction(Ogre::CMPF_LESS_EQUAL);
        // There may be no map yet. The unit is listed below in any case, so SetShadowMap fills it
        // in later.
        if (shadowMap) unit->setTexture(shadowMap);
        ShadowUnits().push_back(unit);
    }
    if (!flat) {
        // A second technique under a scheme of its own, for drawing the same item with depth
        // alone.
        Ogre::Technique* depth = material->createTechnique();
        depth->setSchemeName(DepthScheme);
        Ogre::Pass& shadowPass = *depth->createPass();
        // Only the switches that change shape or holes are kept, so many looks share their depth
        // programs: Bones | Shadows | Cut is 7 and uses those of 5. Without Shadows the pass also
        // doesn't read the map while it is being drawn.
        AddPrograms(shadowPass, switches & (Bones | Cut | Pictured), true);
        // Only the sides towards the sun. The library turns faces round when it draws into textures.
        shadowPass.setCullingMode(switches & Cut ? Ogre::CULL_NONE : Ogre::CULL_ANTICLOCKWISE);
        // Without Cut the pixel program has nothing to leave out and reads no texture here.
        if (switches & Cut) AddTexture(shadowPass, switches, texture);
    }
    if (switches & Finish) {
        // Replaces the hard filtering from AddTexture. The program asks for levels such as 1.5, so
        // the levels have to be mixed as well.
        pass.getTextureUnitState(0)->setTextureFiltering(Ogre::FO_LINEAR, Ogre::FO_LINEAR, Ogre::FO_LINEAR);
        Ogre::TextureUnitState* unit = pass.createTextureUnitState();
        // Becomes unit 1, where the program expects the depth. Finish therefore can't go together
        // with Shadows, whose unit would take that number first.
        unit->setTexture(depth);
        // Not smoothed, since a mean of two depths along an edge would be a distance at which
        // nothing stands.
        unit->setTextureFiltering(Ogre::FO_POINT, Ogre::FO_POINT, Ogre::FO_NONE);
    }
    if (switches & (Canvas | Finish | Stretched)) pass.setDepthCheckEnabled(false);
    // What can be seen through leaves the depth as it was, so that things behind it can still be
    // drawn afterwards. Fading and Edge aren't listed: they mix with what is behind them but do
    // write their depth.
    if (switches & (Finish | Stretched | Canvas | Clear | Additive | Sky)) pass.setDepthWriteEnabled(false);
    // Tested first, so Additive wins where Clear is set too. Its color is multiplied by alpha and
    // added, which can only brighten.
    if (switches & Additive) pass.setSceneBlending(Ogre::SBF_SOURCE_ALPHA, Ogre::SBF_ONE);
    else if (switches & (Canvas | Clear | Fading | Edge)) pass.setSceneBlending(Ogre::SBT_TRANSPARENT_ALPHA);
    if (switches & OneBody) {  // how near its sides are is drawn first, so that only the nearest are seen
        Ogre::Pass& nearest = *material->getTechnique(0)->createPass();
        // Copies all that was set above, so this has to stay after it. The lines below then change
        // only what differs: no color is written, but depth is, even though Clear turned that off.
        nearest = pass;
        // The copied units aren't in ShadowUnits, so a new shadow map would not reach them.
        nearest.removeAllTextureUnitStates();
        nearest.setColourWriteEnabled(false);
        nearest.setDepthWriteEnabled(true);
        // The new pass was added behind the first one and has to be drawn before it. The colored
        // pass then meets the nearest depth already in place, and sides farther back fail the
        // depth test.
        material->getTechnique(0)->movePass(1, 0);
    }
    material->load();
    // Only materials without a texture are kept here, as the switches alone tell them apart.
    if (!texture) plain[switches] = material;
    return material;
}

// Takes out the materials that wear a texture, known by the end of their name as Material puts it
// together: "look 64 page" goes with "page". The handles are gathered first, because removing a
// material changes the list that is being walked through.
void Shaders::Forget(const Ogre::TexturePtr& texture) {
    std::vector<Ogre::ResourceHandle> wearing;
    for (const auto& [handle, resource] : Ogre::MaterialManager::getSingleton().getResourceIterator())
        if (resource->getName().ends_with(" " + texture->getName())) wearing.push_back(handle);
    for (const Ogre::ResourceHandle handle : wearing) {
        const auto material = Ogre::MaterialManager::getSingleton().getByHandle(handle);
        std::erase_if(ShadowUnits(), [&](Ogre::TextureUnitState* unit) {
            // From the unit up to its pass, its technique and its material.
            return unit->getParent()->getParent()->getParent() == material.get();
        });
        Ogre::MaterialManager::getSingleton().remove(handle);
    }
    // A count of 1 means that only All still holds the set and its pass is gone. It comes after
    // the loop, where the local pointer no longer keeps a material alive. If an item still wears
    // one, its sets stay until a later call finds them free.
    std::erase_if(All(), [](const auto& parameters) { return parameters.use_count() == 1; });
}

// Lists the looks that Rehearsal draws ahead of time: 14 without shadows and 13 with them. A look
// that is missing here can still be made, but only when it is first asked for.
std::vector<unsigned> Shaders::OfModels() {
    std::vector<unsigned> all;
    for (const unsigned shaded : {0u, unsigned(Shadows)}) {
        for (const unsigned moves : {0u, unsigned(Bones)})
            for (const unsigned kind : {0u, unsigned(Cut), unsigned(Clear), unsigned(Fading), Cut | Fading})
                all.push_back(shaded | moves | kind);
        // Only once, since the light along the edges doesn't look into the shadow map.
        if (!shaded) all.push_back(Bones | Edge);
        all.push_back(shaded | Bones | Pictured);  // a skin
        all.push_back(shaded | Bones | Shining);
        all.push_back(shaded | Bones | Clear | OneBody);  // what is about to be built
    }
    return all;
}

// Holds one setter for each name, so a value that is set again replaces the old one and new
// programs get only the latest.
std::map<std::string, Shaders::Setter>& Shaders::Shared() {
    static auto& shared = *new std::map<std::string, Setter>;
    return shared;
}

void Shaders::SetInAll(const std::string& name, Setter setter) {
    for (const auto& parameters : All()) setter(*parameters);
    // Moved only after the loop, which still needs the setter. Keeping it is what lets AddPrograms
    // give the value to programs made later.
    Shared()[name] = std::move(setter);
}

// Needs at least one value, since it takes the address of the first. Each counts as four floats,
// so 4 lamps write 16. The setter keeps a copy of the list, because it runs again for later
// programs when the caller's list may be gone.
void Shaders::ShareList(const std::string& name, const std::vector<Ogre::Vector4>& values) {
    SetInAll(name, [name, values](Ogre::GpuProgramParameters& to) {
        to.setNamedConstant(name, values.front().ptr(), values.size(), 4);
    });
}

void Shaders::SetShadowMap(const Ogre::TexturePtr& map) {
    // Kept as well as handed out: the loop reaches the units that exist, and Material gives the
    // map to those still to come.
    shadowMap = map;
    for (Ogre::TextureUnitState* unit : ShadowUnits()) unit->setTexture(map);
}
