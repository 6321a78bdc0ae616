/*
 * Loads lists of banned words and looks for them in a text. AddWords fills either a plain list or
 * a tree of UTF-16 characters, depending on lowMemory, and IsMaskWord searches the one that was
 * filled. The tree search tries each position of the text in turn but takes a run of digits as one
 * piece. The free function at the end asks the data set held by the data manager.
 */
#include "data/mask_words.h"

#include <algorithm>

#include "data/data_manager.h"
#include "data/localization_path.h"
#include "platform/content.h"
#include "platform/text.h"

namespace Orvane {
namespace {

bool IsNumber(char16_t letter) {
    return letter >= u'0' && letter <= u'9';
}

size_t NumLength(std::u16string_view text) {
    return static_cast<size_t>(std::ranges::find_if_not(text, IsNumber) - text.begin());
}

}  // namespace

// Each file falls back to the default language on its own, and one that cannot be read at all is
// skipped.
void MaskWordDataSet::LoadAsset() {
    for (const char* name : {"maskword", "maskwordextra"})
        if (auto words = LocalizationPath::ReadGameData(std::string(name) + ".txt")) AddWords(*words);
}

void MaskWordDataSet::AddWords(std::string_view words) {
    while (!words.empty()) {
        // Without a further comma the rest of the text is the last word.
        size_t comma = std::min(words.find(','), words.size());
        std::string_view word = words.substr(0, comma);
        words.remove_prefix(std::min(comma + 1, words.size()));
        // A file may break its lines, and mostly ends with one.
        while (!word.empty() && (word.front() == '\n' || word.front() == '\r')) word.remove_prefix(1);
        while (!word.empty() && (word.back() == '\n' || word.back() == '\r')) word.remove_suffix(1);
        if (word.empty()) continue;  // would be found in every text
        if (lowMemory) {
            maskWordList.emplace_back(word);
            continue;
        }
        std::u16string letters = ToUtf16(word);
        auto [root, fresh] = roots.try_emplace(letters[0], static_cast<uint32_t>(tree.size()));
        // Nodes refer to each other by index, as the vector may move when it grows. Node 0 is the
        // first root and so never a child, which lets 0 mean "none" in firstChild and nextSibling.
        if (fresh) tree.push_back({0, 0, letters[0], false});
        uint32_t node = root->second;
        for (char16_t letter : std::u16string_view(letters).substr(1)) {
            uint32_t child = Child(node, letter);
            if (!child) {
                child = static_cast<uint32_t>(tree.size());
                // The new node goes in front of its siblings: it takes over the parent's old first
                // child as its next one.
                tree.push_back({0, tree[node].firstChild, letter, false});
                tree[node].firstChild = child;
            }
            node = child;
        }
        // Marks the end on the node itself, so a word may also be the beginning of a longer one.
        tree[node].isEnd = true;
    }
}

bool MaskWordDataSet::IsMaskWord(std::string_view content) const {
    return lowMemory ? IsMaskWordByLoop(content) : IsContainSenstiveWord(ToUtf16(content));
}

// A plain search over the UTF-8 bytes that knows no rule for numbers: "64" is found in "1640"
// here.
bool MaskWordDataSet::IsMaskWordByLoop(std::string_view content) const {
    return std::ranges::any_of(maskWordList, [&](const std::string& word) { return content.find(word) != content.npos; });
}

bool MaskWordDataSet::IsContainSenstiveWord(std::u16string_view text) const {
    while (!text.empty()) {
        size_t number = NumLength(text);
        if (CheckSenstiveWord(text, number) > 0) return true;
        // Skips a whole number at once, so no word is looked for from its middle: "89" is not
        // found in "1989". Without digits it moves on by one, or the loop would not end.
        text.remove_prefix(std::max<size_t>(number, 1));
    }
    return false;
}

/// The length of the shortest banned word at the start of the text, or 0. Inside a number only the whole number counts.
size_t MaskWordDataSet::CheckSenstiveWord(std::u16string_view text, size_t numberLength) const {
    // Reads the first character unchecked; the caller's loop passes only texts that are not empty.
    auto root = roots.find(text[0]);
    if (root == roots.end()) return 0;
    uint32_t node = root->second;
    for (size_t length = 1;; ++length) {
        if (tree[node].isEnd) return numberLength && numberLength != length ? 0 : length;
        if (length == text.size()) return 0;
        node = Child(node, text[length]);
        if (!node) return 0;
    }
}

uint32_t MaskWordDataSet::Child(uint32_t node, char16_t letter) const {
    // Walks the siblings one by one and ends on 0 when the letter is missing.
    uint32_t child = tree[node].firstChild;
    while (child && tree[child].letter != letter) child = tree[child].nextSibling;
    return child;
}

// Before the data manager or its word list exists, no text counts as banned.
bool IsMaskWord(std::string_view text) {
    auto* data = DataManager::Instance();
    return data && data->maskwordDataSet && data->maskwordDataSet->IsMaskWord(text);
}

}  // namespace Orvane
