// Alert dialog of the phone stand-in. `pressed` receives the button's index; the back key closes it without a callback.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "services/service_page.h"

class SystemAlert final : public ServicePage {
public:
    void Show(const std::string& title, const std::string& message, const std::vector<std::string>& buttons,
              const std::function<void(int)>& pressed);
    bool OnEscapeClick() override;

private:
    Part<Text> _title{this, "Box/Title/Text"}, _message{this, "Box/Message"};
    Part<Node> _button{this, "Box/Buttons/Button"};
};
