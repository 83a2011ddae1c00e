#include <algorithm>
#include <utility>

#include "engine/assets/template_files.h"
#include "engine/data/enum_names.h"
#include "engine/particles/particle_effect.h"
#include "engine/scene/field_types.h"

namespace {

using EffectData = ParticleEffect;

bool ReadValue(const Value& from, EffectData::Range& to) {
    if (from.IsNumber()) {
        to = {float(from.Real()), float(from.Real())};
        return true;
    }
    to = {float(from[0].Real()), float(from[1].Real())};
    return from.Size() == 2 && from[0].IsNumber() && from[1].IsNumber();
}

bool ReadValue(const Value& from, EffectData::Tone& to) {
    static constexpr std::pair<std::string_view, EffectData::Tone::Kind> Words[] = {
        {"tint", EffectData::Tone::Tint}, {"light", EffectData::Tone::Light}, {"deep", EffectData::Tone::Deep}};
    return ReadEnum(from, to.kind, Words) || ReadValue(from, to.color);
}

template <class T>  // one value, or a list that particles cycle through
bool ReadSome(const Value& from, std::vector<T>& to) {
    to.resize(from.IsList() ? from.Size() : 1);
    if (!from.IsList()) return ReadValue(from, to[0]);
    bool right = !to.empty();
    for (size_t i = 0; i < to.size(); i++) right &= ReadValue(from[i], to[i]);
    return right;
}

bool ReadCurve(const Value& from, EffectData::Curve& to) {
    to.clear();
    for (const Value& key : from.Items()) {
        to.push_back({float(key[0].Real()), float(key[1].Real()), Ease::Linear});
        if (key.Size() > 2 && !ReadValue(key[2], to.back().ease)) return false;
    }
    return !to.empty();
}

bool ReadArea(const Value& from, EffectData::Part& to) {
    static constexpr std::pair<std::string_view, EffectData::Shape> Words[] = {{"ring", EffectData::Shape::Ring},
                                                                               {"disc", EffectData::Shape::Disc},
                                                                               {"box", EffectData::Shape::Box},
                                                                               {"path", EffectData::Shape::Path}};
    if (!ReadEnum(from[0], to.shape, Words)) return false;
    to.area = {float(from[1].Real()), float(from[2].Real())};
    return true;
}

template <class T>
bool ReadNumber(const Value& from, T& to) {
    to = T(from.Real());
    return from.IsNumber();
}

bool ReadField(const std::string& name, const Value& from, EffectData::Part& to) {
    using Part = EffectData::Part;
    using Read = bool (*)(const Value&, Part&);
    static const std::pair<std::string_view, Read> Fields[] = {
        {"name", [](const Value& v, Part& p) { return p.name = v.Text(), v.IsText(); }},
        {"picture", [](const Value& v, Part& p) { return ReadSome(v, p.pictures); }},
        {"count", [](const Value& v, Part& p) { return ReadNumber(v, p.count.emplace()); }},
        {"rate", [](const Value& v, Part& p) { return ReadNumber(v, p.rate); }},
        {"time", [](const Value& v, Part& p) { return ReadNumber(v, p.time.emplace()); }},
        {"delay", [](const Value& v, Part& p) { return ReadNumber(v, p.delay); }},
        {"life", [](const Value& v, Part& p) { return ReadValue(v, p.life); }},
        {"at", [](const Value& v, Part& p) { return ReadValue(v, p.at); }},
        {"area", ReadArea},
        {"way", [](const Value& v, Part& p) { return ReadValue(v, p.way); }},
        {"speed", [](const Value& v, Part& p) { return ReadValue(v, p.speed); }},
        {"gravity", [](const Value& v, Part& p) { return ReadNumber(v, p.gravity); }},
        {"drag", [](const Value& v, Part& p) { return ReadNumber(v, p.drag); }},
        {"orbit", [](const Value& v, Part& p) { return ReadNumber(v, p.orbit); }},
        {"size", [](const Value& v, Part& p) { return ReadValue(v, p.size); }},
        {"stretch", [](const Value& v, Part& p) { return ReadValue(v, p.stretch); }},
        {"turn", [](const Value& v, Part& p) { return ReadValue(v, p.turn); }},
        {"spin", [](const Value& v, Part& p) { return ReadValue(v, p.spin); }},
        {"along", [](const Value& v, Part& p) { return p.along = v.Bool(), v.IsBool(); }},
        {"grow", [](const Value& v, Part& p) { return ReadCurve(v, p.grow); }},
        {"fade", [](const Value& v, Part& p) { return ReadCurve(v, p.fade); }},
        {"color", [](const Value& v, Part& p) { return ReadSome(v, p.colors); }},
        {"to", [](const Value& v, Part& p) { return ReadValue(v, p.to.emplace(EffectData::Tone())); }},
        {"blend",
         [](const Value& v, Part& p) { return p.additive = v.Text() == "add", p.additive || v.Text() == "normal"; }},
        {"trail", [](const Value& v, Part& p) { return ReadNumber(v, p.trail); }},
        {"stay", [](const Value& v, Part& p) { return p.stay = v.Bool(), v.IsBool(); }}};
    const auto field = std::ranges::find(Fields, std::string_view(name), &std::pair<std::string_view, Read>::first);
    return field != std::end(Fields) && field->second(from, to);
}

// Merges an effect over its base. Parts with the same name merge by field; new ones are drawn in front.
Value WithBase(const Value& own, int depth = 0) {
    const std::string& key = own["base"].Text();
    if (key.empty() || depth > 8) return own;
    Value all = WithBase(ReadTemplateFile("effects/" + key)->tree["Particles"], depth + 1);
    const double scale = all["scale"].Real(1) * own["scale"].Real(1);
    Value::List parts = all["parts"].Items();
    for (const Value& part : own["parts"].Items()) {
        const auto known = std::ranges::find_if(
            parts, [&](const Value& other) { return part.Has("name") && other["name"] == part["name"]; });
        if (known == parts.end()) {
            parts.push_back(part);
        } else {
            for (const auto& [field, value] : part.Members()) known->Set(field, value);
        }
    }
    for (const auto& [field, value] : own.Members()) all.Set(field, value);
    all.Set("scale", scale);
    all.Set("parts", std::move(parts));
    return all;
}

}  // namespace

std::string ParticleEffect::Read(const Value& from) {
    for (const auto& [field, value] : from.Members()) own.Set(field, value);
    const Value all = WithBase(own);
    length = float(all["length"].Real());
    loop = all["loop"].Bool();
    scale = float(all["scale"].Real(1));
    if (all.Has("tint") && !ReadValue(all["tint"], tint)) return "tint";
    for (const auto& [field, value] : all.Members()) {
        static constexpr std::string_view Known[] = {"base", "length", "loop", "tint", "scale", "parts"};
        if (std::ranges::find(Known, field) == std::end(Known)) return field;
    }
    parts.clear();
    lastEnd = 0;
    for (const Value& file : all["parts"].Items()) {
        Part part;
        part.life = {length, length};
        for (const auto& [field, value] : file.Members()) {
            if (!ReadField(field, value, part)) return "parts." + file["name"].Text() + "." + field;
        }
        if (part.pictures.empty()) return "parts." + part.name + ".picture";
        if (part.grow.empty()) part.grow = {{0, 1, Ease::Linear}};
        if (part.fade.empty() && loop && part.IsStanding()) part.fade = {{0, 1, Ease::Linear}};
        if (part.fade.empty()) part.fade = {{0, 1, Ease::Linear}, {0.6f, 1, Ease::Linear}, {1, 0, Ease::Linear}};
        const float births = part.time.value_or(part.rate > 0 ? std::max(0.f, length - part.life.to - part.delay) : 0);
        lastEnd = std::max<double>(lastEnd, part.delay + births + part.life.to);
        parts.push_back(std::move(part));
    }
    return length > 0 ? "" : "length";
}
