/*
 * Collects key/value details for crash reports. LogException builds a new ExTags for exceptions on
 * the main thread, once the GlobalManager instance exists, and copies the non-null tags to
 * CrashReport. The constructor does the collecting: program state first, then player details from
 * the live controller or, failing that, from saved preferences.
 */
namespace Movra.Game;

public sealed partial class GlobalManager
{
    /// <summary>Details about the player and the state of the program, for crash reports.</summary>
    public sealed class ExTags
    {
        public ExTags()
        {
            try
            {
                Collect();
            }
            catch (Exception e)
            {
                // Tags set before the failure are kept. Calling LogException here would build
                // another ExTags and could recurse.
                LogError(e.Message);
            }
        }

        public JsonTree tags { get; } = new();

        private void Collect()
        {
            tags.SetString("lang", LocalizationMgr.language);
            tags.SetString("state", instance.currentState?.name);
            tags.SetString("main_actor_null", $"{main_actor == null}");
            tags.SetString("is_quitting", $"{isQuitting}");
            tags.SetString("network", DeviceInfo.Current.Reachability switch
            {
                Reachability.Carrier => "3G/4G",
                Reachability.Local => "WIFI",
                _ => "NotReachable",
            });
            if (ResourceManager.serverUrl.Length > 0)
                tags.SetString("serverUrl", ResourceManager.serverUrl);
            // The pattern ignores any overloaded ==, so the second test catches an actor that
            // merely compares equal to null. The tags then contain no player details.
            if (main_actor is not { } actor || actor == null)
                return;
            // isStarted becomes true only at the controller's first unpaused or paused frame;
            // until then the saved details are used.
            if (actor.FindMainActorController() is { isStarted: true } player)
                SetPlayer(player.name, player.level, player.id, player.uidk, player.vip_level);
            else
                SetSavedPlayer(actor);
        }

        /// <summary>
        /// Adds the player details that were saved at the last sign-in, because the current ones haven't been loaded
        /// yet.
        /// </summary>
        private void SetSavedPlayer(SceneObject actor)
        {
            // SetPlayer sets "uid" again below, so this value remains only when no name was saved.
            if (actor.FindPropController() is { } store)
                tags.SetString("uid", store.GetString("lord.uidk"));
            var preferences = PreferenceStore.Current;
            if (preferences.GetString("actor_name") is { Length: > 0 } name)
            {
                SetPlayer(
                    name, preferences.GetInt("actor_lv"), preferences.GetString("actor_id"),
                    preferences.GetString("actor_uid"),
                    preferences.GetInt("actor_vip_level"));
            }
        }

        private void SetPlayer(string name, int level, string id, string uid, int vip)
        {
            tags.SetString("name", name);
            tags.SetInt("lv", level);
            tags.SetString("id", id);
            tags.SetString("uid", uid);
            tags.SetInt("vip_level", vip);
        }
    }
}
