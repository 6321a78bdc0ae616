/*
 * Turns an order into a flat JSON object and back, with one table that pairs keys and fields
 * driving both directions. Price and count stay text in the struct and are read as numbers only on
 * request.
 */
#include "publisher/pay_order.h"

#include <charconv>
#include <nlohmann/json.hpp>

namespace Orvane {
namespace {

struct Member {
    const char* name;
    std::string OrderInfo::*field;
};
// ToJson writes the keys in this order, because ordered_json keeps the order of insertion. A field
// without an entry here is lost in both directions.
constexpr Member members[] = {{"goodsId", &OrderInfo::goodsId},     {"identifier", &OrderInfo::identifier},
                              {"cpOrderId", &OrderInfo::cpOrderId}, {"goodsPrice", &OrderInfo::goodsPrice},
                              {"goodsName", &OrderInfo::goodsName}, {"goodsNum", &OrderInfo::goodsNum},
                              {"goodsDes", &OrderInfo::goodsDes},   {"extension", &OrderInfo::extension},
                              {"accessKey", &OrderInfo::accessKey}, {"url", &OrderInfo::url},
                              {"ordersign", &OrderInfo::ordersign}};

// The whole text must be a number that fits an int: "600" gives 600 and "-5" gives -5, but "6.00",
// "600 ", "+6" and "" give none.
std::optional<int> Whole(const std::string& text) {
    int number = 0;
    auto [end, failed] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (failed != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

}  // namespace

std::string OrderInfo::ToJson() const {
    nlohmann::ordered_json json;
    for (const Member& member : members) json[member.name] = this->*member.field;
    return json.dump();
}

std::optional<OrderInfo> OrderInfo::FromJson(const std::string& text) {
    // Without exceptions, malformed text becomes a discarded value, which fails the object test
    // below.
    auto json = nlohmann::json::parse(text, nullptr, false);
    if (!json.is_object()) return std::nullopt;
    OrderInfo order;
    for (const Member& member : members)
        if (auto value = json.find(member.name); value != json.end() && value->is_string()) order.*member.field = value->get<std::string>();
    return order;
}

std::optional<int> OrderInfo::Price() const {
    return Whole(goodsPrice);
}
std::optional<int> OrderInfo::Count() const {
    return Whole(goodsNum);
}

}  // namespace Orvane
