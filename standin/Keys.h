#pragma once

#include <string_view>

/// The names of stored values. Existing files contain them, so they must not change. A name that ends in a blank is
/// followed by what the value belongs to: `gift flute`.
namespace Kas::Standin::Key {

using Name = const char*;

// In the profile, which is kept when a story ends
constexpr Name Beads = "beads";
constexpr Name Gift = "gift ", Gave = "gave ", Friend = "friend ";  // how many; who got it; how close
constexpr Name Worn = "worn ";                                      // a skill
constexpr Name Finished = "finished", EndingCard = "card ";
constexpr Name Scenes = "scenes", Reached = "reached ", WasRead = "read ";
constexpr Name Saved = "saved ", Bookmark = "bookmark", OpenPage = "open page";
constexpr Name WasInCamp = "beside";                      // the player last played the camp, not the evening
constexpr Name Explained = "explained ", Best = "best ";  // of games
constexpr Name KnowsDrum = "has pulled", KnowsMachine = "has bought";
constexpr Name Played = "played ", PlayedMovie = "played movie ", PlayedMusic = "played music ";
constexpr Name Bought = "bought ", Seen = "seen ", Finest = "finest ", SeenFriendship = "seen friendship ";
constexpr Name PetFed = "pet fed", PetFedAt = "pet fed at", PetCrumbs = "pet crumbs", PetDead = "pet dead";

// In a save
constexpr Name HasBegun = "begun";            // the player would lose their place by beginning again
constexpr Name KnowsScenes = "knows scenes";  // the save lists the played scenes that open a page about somebody
constexpr Name Taken = "taken ";              // an answer that the player gave
constexpr Name Touched = "touched ";          // a scene that answered a touch: known wherever it would answer again
constexpr Name Answer = "answer-";            // what won the last game
constexpr Name Missed = "missed", Lost = "lost ", Before = "before ";
constexpr Name RideStop = "game stop";  // the number of the place where the car is
constexpr Name Won = "won ", Wins = "wins ", WonBeads = "won beads";
constexpr Name CampDay = "game day", CampOver = "game over", CampClean = "game clean", CampStrength = "game strength ",
               CampAt = "game at ", CampHas = "game has ", CampKnows = "game knows ", CampTold = "game told ",
               CampWent = "game went ";

// In a save, while a game runs
constexpr Name Game = "game ";  // the prefix of the names below
constexpr Name Runs = "runs", Time = "time";
constexpr Name Aims = "aims", AimX = "aim x", AimY = "aim y", X = "x", Y = "y", Z = "z", Yaw = "yaw", Pitch = "pitch";
constexpr Name Looks = "looks", Rests = "rests", Searches = "searches", TriedToLeave = "tried to leave";
constexpr Name Dial = "dial", DialTurned = "dial ", Open = "open", Panel = "place ";
constexpr Name Said = "said", Ticket = "ticket", Brushed = "brushed", Chosen = "chosen";
constexpr Name Found = "found", Hint = "hint", Drift = "drift";
constexpr Name At = "at", Rides = "rides", Row = "row", Page = "page";
/// Values that change by themselves, or whenever the player moves. The game isn't saved just for them: when the player
/// stops, Rests changes too, and that is a reason to save.
constexpr std::string_view Volatile[] = {Time, Drift, Said, At, X, Y, Z, Yaw, Pitch, AimX, AimY};

}  // namespace Kas::Standin::Key
