namespace Movra.Game;

public sealed partial class GlobalManager
{
    /// <summary>Information about the circumstances of an exception, for crash reports.</summary>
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
            if (main_actor is not { } actor || actor == null)
                return;
            if (actor.FindMainActorController() is { isStarted: true } player)
                SetPlayer(player.name, player.level, player.id, player.uidk, player.vip_level);
            else
                SetLastPlayer(actor);
        }

        /// <summary>
        /// Adds the player's details saved at the last sign-in, because the current ones haven't been loaded yet.
        /// </summary>
        private void SetLastPlayer(SceneObject actor)
        {
            if (actor.FindPropController() is { } store)
                tags.SetString("uid", store.GetString("lord.uidk"));
            var last = PreferenceStore.Current;
            if (last.GetString("actor_name") is { Length: > 0 } name)
            {
                SetPlayer(
                    name, last.GetInt("actor_lv"), last.GetString("actor_id"), last.GetString("actor_uid"),
                    last.GetInt("actor_vip_level"));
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
