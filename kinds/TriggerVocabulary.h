#pragma once
#include "engine/base/Reflect.h"

// The words in which the game tells the trigger system (triggers/TriggerSystem.h) what happens. Blocks of
// triggers name them in assets/resources/triggers/, and saves keep parameters by name: rename none, remove
// none.
namespace Bramblewick::Triggers {

// An enumeration and its names from one list.
#define VOCABULARY(E, ...)                                                                                             \
    enum class E { __VA_ARGS__ };                                                                                      \
    ENUM(E, __VA_ARGS__)

// What happens: NotifyEventHappened(TriggerEvents::match3_won).
VOCABULARY(TriggerEvents,
    // the farm
    farm_loaded, animal_hearts_spawned, animal_upgraded, animal_upgraded_full, blocker_cleared,
    building_upgraded_for_max_level, animal_collection_window_opened,
    // the view of the farm
    animal_bought, animal_purchase_finished, animal_zoomed, animal_zooming_out, animal_zoomed_out, animal_switched,
    animal_running_ended, clicked_on_terrain, clicked_out_terrain, accessory_panel_shown, accessory_panel_hidden,
    animal_evolution_complete, animal_interaction_started, animal_interaction, animal_interaction_finished,
    photography_panel_opened, show_cheapest_blocker, billboard_window_opened, tutorial_farm_event_activated,
    // the flow of a level
    saga_level_selected, match3_level_started, match3_swap_successful, cascade_finished, match3_won, match3_lost,
    // the rules of a level and the boosters
    animal_booster_window_opened, animal_booster_used, match_surprise_well_spawn, match3_active_booster_selected,
    play_on_opened,
    // live events
    event_panel_shown, event_window_opened, event_snowadventure_enter, event_snowadventure_shop_opened,
    event_snowadventure_stage_reward, event_snow_adventure_finished,
    // the player comes back
    player_returned_same_day, player_returned_next_day, player_returned_three_day,
    // the daily calendar
    calendar_window_opened, calendar_reward_taken,
    // the lessons' overlay
    tutorial_dismissed,
    // announced by nobody yet: a condition on one of these never passes
    shop_opened, upgrade_building_panel_opened, match3_reward_given, select_daily_bonus_reward, dog_complete_order,
    farm_update_show, farm_level_up_ended, open_daily_bonus, daily_quest_opened, ask_for_new_animal, coins_collected,
    event_panel_hidden, quest_window_opened, quest_window_closed, dispose_complete, animal_hearts_got)

VOCABULARY(TriggerIntParameters, saga_level, cheapest_blocker_price, cheapest_blocker_animals_count, cheapest_animal,
    clear_blocker_reminder_level, match3_lives, cheapest_upgrade_price, farm_animals_count, sessions_count,
    event_snow_adventure_level, remind_feeding_count, remind_combing_count, remind_playing_count, remind_ball_count,
    remind_max_count, remind_seconds_wait, animal_boosters_with_cooldown, used_animal_booster,
    // set by nobody yet
    money, time_since_last_interaction, wishes_ready_to_fulfill, wishes_to_not_fulfill, buy_animal_reminder_level,
    last_session_day_of_year, cheapest_upgrade_level, last_dog_meeting_anim, new_animal_messages_count,
    farm_visits_count)

VOCABULARY(TriggerBoolParameters, is_in_animal_zoom, is_in_farm, reminder_can_be_shown, dog_in_camera, last_session_set,
    ignore_first_new_animal_message, is_buy_animal_zoom, zoommed_animal_have_wish, is_hearts_full,
    is_interaction_in_progress, is_modal_dialog_opened,
    // set by nobody yet
    is_ready_for_interaction, player_return_reaction_enabled, defer_new_animal_message)

VOCABULARY(TriggerStringParameters, cheapest_blocker_type, interaction_type, interaction_resource, last_session_time,
    cheapest_upgrade_type, player_location,
    // set by nobody yet
    selected_animal, last_daily_bonus_take_time)

VOCABULARY(TriggerSetParameters, used_interaction_tutorials)

// There are no parameters with fractions yet.
enum class TriggerFloatParameters {};
inline ::Engine::EnumNames DescribeEnum(TriggerFloatParameters) { return {"", {}, false}; }

#undef VOCABULARY

}
