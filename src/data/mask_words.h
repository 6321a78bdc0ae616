#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Orvane {

/// Tells whether a text that the player typed holds a banned word. Words stand in a tree of characters, so a check costs
/// what the text is long, however many words there are. On devices with little memory it is a plain list instead.
class MaskWordDataSet {
public:
    explicit MaskWordDataSet(bool lowMemory = false) : lowMemory(lowMemory) {}

    /// Reads the two word lists of the player's language.
    void LoadAsset();
    /// Adds words separated by commas.
    void AddWords(std::string_view words);
    bool IsMaskWord(std::string_view content) const;

private:
    bool IsMaskWordByLoop(std::string_view content) const;
    bool IsContainSenstiveWord(std::u16string_view text) const;
    size_t CheckSenstiveWord(std::u16string_view text, size_t numberLength) const;

    struct Node {
        uint32_t firstChild = 0, nextSibling = 0;
        char16_t letter = 0;
        bool isEnd = false;
    };
    uint32_t Child(uint32_t node, char16_t letter) const;

    bool lowMemory;
    std::vector<std::string> maskWordList;
    std::vector<Node> tree;
    std::unordered_map<char16_t, uint32_t> roots;  ///< the first letters, of which there are many
};

/// What the player has typed holds a word that is banned here.
bool IsMaskWord(std::string_view text);

}  // namespace Orvane
