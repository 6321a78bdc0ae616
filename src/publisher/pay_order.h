#pragma once

#include <optional>
#include <string>

namespace Orvane {

/// What the shop wants to have paid, as it travels to the publisher's SDK: a JSON object of texts.
struct OrderInfo {
    std::string goodsId, identifier, cpOrderId, goodsPrice, goodsName, goodsNum, goodsDes, extension, accessKey, url, ordersign;

    std::string ToJson() const;
    static std::optional<OrderInfo> FromJson(const std::string& text);
    /// In hundredths of the currency, and the count; none when they are no whole numbers.
    std::optional<int> Price() const;
    std::optional<int> Count() const;
};

}  // namespace Orvane
