namespace Movra.Game;

/// <summary>Keeps badges that disappear once the player has opened a feature for the first time.</summary>
public class ZubRedPointController : XActorBehaviour
{
    private static ZubRedPointController? _instance;

    public enum RedPointType
    {
        kingdomActivity = 0,
    }

    public static ZubRedPointController Instance =>
        _instance != null
            ? _instance
            : _instance = GlobalManager.main_actor!.CheckAddComponent<ZubRedPointController>()!;

    /// <summary>Whether a badge has ever been switched on or off.</summary>
    public bool HasUidkRed(RedPointType type, string badgeId) =>
        PreferenceStore.Current.Has(GetPreferenceKey(type, badgeId));

    /// <summary>Whether a badge is switched on.</summary>
    public bool GetUidkRed(RedPointType type, string badgeId) =>
        PreferenceStore.Current.GetInt(GetPreferenceKey(type, badgeId)) == 1;

    /// <summary>Returns whether a badge is on. A badge that has never been set is switched on first.</summary>
    public bool GetFirstClickUidkRed(RedPointType type, string badgeId)
    {
        if (!HasUidkRed(type, badgeId))
            SetUidkInt(type, badgeId, 1);
        return GetUidkRed(type, badgeId);
    }

    /// <summary>Switches a badge on (1) or off (0).</summary>
    public void SetUidkInt(RedPointType type, string badgeId, int value) =>
        PreferenceStore.Current.SetInt(GetPreferenceKey(type, badgeId), value);

    private static string GetPreferenceKey(RedPointType type, string badgeId) =>
        $"{ZubPropController.uidk}.{type}.{badgeId}";
}
