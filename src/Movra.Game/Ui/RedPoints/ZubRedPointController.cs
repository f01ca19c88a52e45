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

    public bool HasUidkRed(RedPointType type, string diff) => PreferenceStore.Current.Has(GetPreferenceKey(type, diff));

    public bool GetUidkRed(RedPointType type, string diff) =>
        PreferenceStore.Current.GetInt(GetPreferenceKey(type, diff)) == 1;

    /// <summary>Returns whether a badge is on. A badge that has never been set is switched on first.</summary>
    public bool GetFirstClickUidkRed(RedPointType type, string diff)
    {
        if (!HasUidkRed(type, diff))
            SetUidkInt(type, diff, 1);
        return GetUidkRed(type, diff);
    }

    public void SetUidkInt(RedPointType type, string diff, int val) =>
        PreferenceStore.Current.SetInt(GetPreferenceKey(type, diff), val);

    private static string GetPreferenceKey(RedPointType type, string diff) => $"{ZubPropController.uidk}.{type}.{diff}";
}
