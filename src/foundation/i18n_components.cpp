// Components with per-language overrides for text layout, images and audio. Templates name languages like "German".
#include <map>

#include "core/vl_language.h"
#include "engine/audio/audio.h"
#include "engine/base/log.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/i18n.h"
#include "foundation/saves/setting_data.h"

namespace {

template <class T>
using ByLanguage = std::map<std::string, T>;

template <class T>
T Choose(const ByLanguage<T>& values, VLLanguageType language, T otherwise) {
    const auto found = values.find(std::string(VLLanguage::GetName(language)));
    return found == values.end() ? otherwise : found->second;
}

class FollowsLanguage : public Component {
public:
    void OnEnable() override {
        I18N::OnLanguageChanged().AddOnce({this, &FollowsLanguage::Update});
        Update(VLLanguageManager::CurrentGameLanguage());
    }

private:
    virtual void Update(VLLanguageType language) = 0;
};

// Needs a Text on the same node.
class I18NText final : public Component {
public:
    struct Fields {
        ByLanguage<float> sizes, lineSpacings;
        ByLanguage<Point> places;
    } fields;

    void OnCreate() override {
        _text = node->Get<Text>();
        if (!_text) return LogWarning("{}: Text component was not found!", node->Path());
        _defaultFontSize = _text->fields.size;
        _defaultLineSpacing = _text->fields.lineSpacing;
        _defaultPos = node->At();
        I18N::OnLanguageChanged().Add({this, [this](VLLanguageType) { Update(); }});
        Update();
    }

private:
    void Update() {
        const VLLanguageType language = Setting().GetLanguage();
        if (!fields.sizes.empty()) _text->fields.size = Choose(fields.sizes, language, _defaultFontSize);
        if (!fields.places.empty()) node->SetAt(Choose(fields.places, language, _defaultPos));
        if (!fields.lineSpacings.empty()) {
            _text->fields.lineSpacing = Choose(fields.lineSpacings, language, _defaultLineSpacing);
        }
        node->MarkLayout();
    }
    Ref<Text> _text;
    float _defaultFontSize = 0, _defaultLineSpacing = 1;
    Point _defaultPos;
};

// Needs an Image or Sprite on the same node.
class I18NImage final : public FollowsLanguage {
public:
    struct Fields {
        Picture defaultImage;  // null: the node's initial picture
        ByLanguage<Picture> images;
    } fields;

private:
    void Update(VLLanguageType language) override {
        const Ref<PictureComponent> image = node->Get<PictureComponent>();
        if (!image || fields.images.empty()) return;
        if (!fields.defaultImage) fields.defaultImage = image->fields.picture;
        image->SetPicture(Choose(fields.images, language, fields.defaultImage));
    }
};

// Needs an AudioSource on the same node.
class I18NAudioSource final : public FollowsLanguage {
public:
    struct Fields {
        std::string defaultClip;  // empty: the source's initial clip
        ByLanguage<std::string> clips;
    } fields;

    void OnCreate() override {
        _source = node->Get<AudioSource>();
        if (_source) _first = _source->Clip();
    }

private:
    void Update(VLLanguageType language) override {
        if (!_source || fields.clips.empty()) return;
        const std::string key = Choose(fields.clips, language, fields.defaultClip);
        _source->SetClip(key.empty() ? _first : LoadAudioClip(key));
    }
    Ref<AudioSource> _source;
    AudioClipRef _first;
};

const Registered<I18NText> I18NTextClass("I18NText");
const Registered<I18NImage> I18NImageClass("I18NImage");
const Registered<I18NAudioSource> I18NAudioSourceClass("I18NAudioSource");

}  // namespace
