// The texts of the chosen language. Labels that are translated carry a LocalizedText beside them.
#pragma once

#include <unordered_map>

#include "platform/interface/Label.h"
#include "platform/platform.h"

ENUM(CaseType, upper, lower, firstcaseUpper, none)
ENUM(RunType, automatic, manual)

struct LocalizedTextData {
  std::string data;          // the key
  std::string Value;         // what is shown in the default language
  List<std::string> others;  // the other languages in order; a missing or empty one falls back to Value
  DESCRIBED_RECORD
};

// The texts of one part of the game, in a file of their own in assets/texts/.
class TextTable : public Component {
 public:
  List<LocalizedTextData> rows;  // a row without a Value has its key as the English text

  DESCRIBED(TextTable)
};

class LocalizationManager : public Component {
 public:
  static inline Ref<LocalizationManager> instance;
  static inline Event<> LangChanged;

  List<std::string> languageName;
  List<LocalizedTextData> _data;
  List<Ref<TextTable>> tables;  // their rows follow those of _data

  // Returns the key's text, or the key itself if it has none.
  std::string GetLocalizedValue(const std::string& key) const;
  // Formats a text: adds a plural "s" in the default language and a colon if asked, applies the case, and replaces
  // underscores by spaces.
  std::string Value(std::string value, CaseType _types, bool _isplurals, bool issemicolon) const;
  // The game does not use it.
  std::string ManualReturnTranslation(const std::string& key, CaseType _type, bool _isplural, bool issemicolon) const {
    return Value(key, _type, _isplural, issemicolon);
  }
  static std::string TextWritten(const std::string& _language) { return instance->GetLocalizedValue(_language); }
  static std::string UppercaseFirst(const std::string& s);
  static void fireTranslateEvent() { LangChanged.raise(); }

  DESCRIBED(LocalizationManager)

 protected:
  void onCreated() override;

 private:
  std::unordered_map<std::string_view, const LocalizedTextData*> rowOfKey;  // of rows with the same key, the first
};

class LocalizedText : public Component {
 public:
  std::string key;
  Ref<Label> text;
  bool isplurals = false, issemicolon = false;
  CaseType _type = CaseType::upper;
  RunType _runType = RunType::automatic;

  void Language();

  DESCRIBED(LocalizedText)

 protected:
  void onStart() override;
};

// Remembers the size that a label was designed with. The game does not use it.
class LocalizedTextFont : public Component {
 public:
  int fontsize = 0;

  DESCRIBED(LocalizedTextFont)

 protected:
  void onEnabled() override {
    if (Ref<Label> label = object().find<Label>(); label && fontsize == 0) fontsize = rounded(label->size);
  }
};

// A label for texts in another language. The game does not use it.
class LocalizedTextOtherLanguage : public Component {
 public:
  Ref<Label> text;

  DESCRIBED(LocalizedTextOtherLanguage)
};
