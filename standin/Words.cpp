#include "standin/Words.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace Kas::Standin {

constexpr std::pair<std::string_view, std::string_view> words[] = {
    {"continue", "Continue"},
    {"new", "New story"},
    {"save", "Save"},
    {"load", "Load"},
    {"title", "Back to the title"},
    {"return", "Go on"},
    {"begin-anew", "Begin a new story?\nIt replaces the autosave."},
    {"begin-here", "Begin here?\nIt replaces the autosave."},
    {"leave-story", "Back to the title?\nYour place is kept."},
    {"chapters", "Chapters"},
    {"memories", "Memories"},
    {"evenings", "Evenings"},
    {"sketches", "Sketches"},
    {"finest", "The finest"},
    {"films", "Films"},
    {"music", "Music"},
    {"friends", "Friendships"},
    {"settings", "Settings"},
    {"back", "Back"},
    {"quit", "Quit"},
    {"yes", "Yes"},
    {"no", "No"},
    // the handbook
    {"book", "Handbook"},
    {"clues", "Clues"},
    {"people", "People"},
    {"gifts", "Gifts"},
    {"skills", "Skills"},
    {"map", "Map"},
    {"rules", "Rules"},
    {"log", "What was said"},
    {"hide", "Hide text"},
    {"help", "Help"},
    {"question", "Question"},
    {"give", "Give it?"},
    {"give-to", "For {}"},
    {"give-later", "You can give it to whoever stands before you."},
    {"wish", "{} would like it."},
    {"wish-unknown", "For somebody whom you’ve yet to meet."},
    {"tell", "Tell it"},
    {"fact-0", "Age"},
    {"fact-1", "From"},
    // what has a price
    {"for-sale", "{} (#)"},
    {"buy", "This costs #.\nBuy it?"},
    {"buy-gift", "This one?"},
    {"bought", "You have it now."},
    {"learn", "Learn this?"},
    {"hand-full", "All five fingers are taken."},
    {"worn", "{} (on)"},
    {"purse", "You have #."},
    {"too-few", "This costs #.\nThere isn’t enough for it."},
    {"beads-0", "Put something in here"},
    {"beads-1", "One"},
    {"beads-2", "Two"},
    {"beads-3", "Three"},
    {"put-in", "Put one in?"},
    {"no-beads", "There’s nothing to put in."},
    {"drum", "The drum"},
    {"drum-empty", "It’s empty."},
    {"machine", "The machine"},
    // ten days in a camp
    {"season-day", "Day #"},
    {"season-left", "Days left: #"},
    {"season-last", "The last day"},
    {"season-enough", "That’s enough."},
    {"season-over", "That’s enough. Nothing is left to do."},
    {"season-fair", "Begin the last day?"},
    {"season-go-on", "Go on where you left the ten days"},
    {"season-anew", "Begin with day 1"},
    {"begin", "Begin"},
    {"work", "Work"},
    {"make", "Make"},
    {"stores", "Stores"},
    {"begin-day", "Begin the day?"},
    {"strength", "Strength #"},
    {"carries", "Carries #"},
    {"cleans", "Cleans #"},
    {"clean", "Clean: # %"},
    // other games
    {"stay", "(Not yet. There’s more to see.)"},
    {"no-use", "(Nothing happens.)"},
    {"novel", "Another story"},
    {"the-end", "The end"},
    {"pomeli", "The lamp moth"},
    {"pomeli-won", "You have won."},
    {"pomeli-lost", "You have lost."},
    {"paper", "The paper conductor"},
    {"paper-won", "You have won."},
    {"paper-lost", "You have lost."},
    {"play-again", "Once more"},
    {"leave-game", "Back to the menu"},
};

std::string_view FindEnglish(std::string_view word) {
  auto found = std::find_if(std::begin(words), std::end(words), [&](auto& each) { return each.first == word; });
  return found == std::end(words) ? word : found->second;
}

}  // namespace Kas::Standin
