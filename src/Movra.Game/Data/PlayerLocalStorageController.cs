namespace Movra.Game;

/// <summary>Preferences stored separately for each player, because several players may use the same device.</summary>
public sealed class PlayerLocalStorageController : XActorBehaviour
{
    private string m_actor_id = "";

    public string GetString(string key, string def = "") =>
        PreferenceStore.Current.GetString(__GetStorageKey(key), def);

    public void SetString(string key, string val) => PreferenceStore.Current.SetString(__GetStorageKey(key), val);

    public int GetInt(string key, int def = 0) => PreferenceStore.Current.GetInt(__GetStorageKey(key), def);

    public void SetInt(string key, int val) => PreferenceStore.Current.SetInt(__GetStorageKey(key), val);

    public string __GetStorageKey(string key) => $"{m_actor_id}_{key}";

    /// <summary>Writes all preferences to the disk immediately.</summary>
    public void Save() => PreferenceStore.Current.Save();

    protected override void OnStart()
    {
        base.OnStart();
        var store = Object.GetPropController();
        m_actor_id = store.GetString("id");
        if (m_actor_id == "")
            m_actor_id = store.GetString("lord.uid");
    }
}
