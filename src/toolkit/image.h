#pragma once

#include "toolkit/object.h"

namespace Orvane {

/// How much of a picture shows, as bars and cool-downs need it.
enum class FillMethod { None, Horizontal, Vertical, Radial };

/// Shows a picture of a package, or a texture that is given directly.
class Image : public Object {
public:
    std::string Icon() const override { return url; }
    /// An address; an unknown one shows nothing.
    void SetIcon(const std::string& newUrl) override;
    void SetTexture(Ref<Texture> newTexture);
    const Ref<Texture>& GetTexture() const { return texture; }

    Color GetColor() const override { return color; }
    void SetColor(Color newColor) override;
    /// 0 to 1, of what the fill method shows.
    float FillAmount() const { return fill; }
    void SetFillAmount(float amount);
    void SetFillMethod(FillMethod newMethod, bool fromEnd = false);
    bool FillsByAmount() const { return method != FillMethod::None; }

    void SetProperty(std::string_view key, const nlohmann::json& value) override;
    void Setup(const nlohmann::json& node, Package& package) override;

protected:
    void DrawSelf(Canvas& canvas, const DrawState& state) override;
    /// Where the picture goes, and which part of it; loaders fit it into their area.
    virtual Rect Place(Rect& source) const {
        (void)source;
        return Area();
    }

    Ref<Texture> texture;

private:
    void DrawRadial(Canvas& canvas, const DrawState& state, const Rect& target) const;

    std::string url;
    Rect slice;
    bool tile = false, backwards = false;
    Color color;
    float fill = 1;
    FillMethod method = FillMethod::None;
};

}  // namespace Orvane
