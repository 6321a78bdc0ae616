#pragma once

#include "toolkit/image.h"

namespace Orvane {

/// Shows whatever picture it is given, fitted into its own area.
class Loader final : public Image {
public:
    enum class Fit { Fill, Inside, Cover, CoverTop, None };

    std::string Url() const { return Icon(); }
    void SetUrl(const std::string& url) { SetIcon(url); }
    void SetFit(Fit newFit);
    void SetProperty(std::string_view key, const nlohmann::json& value) override;

protected:
    Rect Place(Rect& source) const override;

private:
    Fit fit = Fit::Fill;
};

}  // namespace Orvane
