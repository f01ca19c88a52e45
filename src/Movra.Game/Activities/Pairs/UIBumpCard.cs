/*
 * Draws one card of the pairs game and animates its flip. UpdateView stores the row id and fills
 * in the prize, while UpdateStateView and UpdateCostIcon match the picture to state, index and
 * that id, so these must be set first. GotoState changes the state at once, but the picture
 * follows halfway through the flip, when PlayFlopAni calls the same two methods.
 */
namespace Movra.Game;

/// <summary>A card of the pairs game.</summary>
public class UIBumpCard : XUIBehaviour
{
    private const float HalfFlip = 0.12f, BlastSeconds = 0.5f;

    private string _id = "0";

    /// <summary>Whether the card lies face up (OPENING) or face down (CLOSING).</summary>
    public enum State
    {
        OPENING,
        CLOSING,
    }

    [NotInTemplate]
    public State state { get; set; }

    [NotInTemplate]
    public int index { get; set; }

    private static ZubActivityController Activities => GlobalManager.main_actor!.GetZubActivityController();

    /// <summary>
    /// A card counts as face down only when game data exists, status is 2 and its entry in show is
    /// below 1. In any other case show isn't read and the card counts as face up. In status 2 the
    /// index must lie within show.
    /// </summary>
    public static State GetStateByIndex(int index) =>
        Activities.GetPairMatchData() is { } view && view.GetInt("status") == 2 && view.GetIntList("show")[index] < 1
            ? State.CLOSING : State.OPENING;

    public void UpdateView(string id)
    {
        // Stored before the early return, so the light effect follows the new id even if the row
        // has no reward and the old prize stays.
        _id = id;
        if (ConfigManager.Row("pair_up", id).Goods("reward") is not [var prize, ..])
            return;
        xSubObject("viewbox").ShowItem(prize);
        Object.SetText("name", ItemTable.ItemName(prize.id));
    }

    public void UpdateCostIcon()
    {
        Object.SetActive("sp_free", Activities.HasBeenOpenedByIndex(index));
        Object.SetActive("sp_cost", !Activities.HasBeenOpenedByIndex(index));
    }

    public void UpdateStateView()
    {
        Object.SetActive("face", state == State.OPENING);
        Object.SetActive("back", state == State.CLOSING);
        Object.SetActive("light_ani", state == State.OPENING && ConfigManager.Row("pair_up", _id).GetInt("sign") == 1);
    }

    /// <summary>Sets whether the card can be tapped.</summary>
    public void SetEventEnabled(bool on) => Object.Need("touch").SetActive(on);

    /// <summary>Flips the card to the given state.</summary>
    public void GotoState(State to, Action? callback = null)
    {
        state = to;
        PlayFlopAni(callback);
    }

    /// <summary>Flips the card: it narrows to a line, changes sides and widens again.</summary>
    public void PlayFlopAni(Action? callback)
    {
        // Ends a running flip so that two don't scale the card together. Touch stays off for both
        // halves, 0.24 seconds in all, and returns just before the callback, which can therefore
        // switch it off again.
        Tween.StopAll(Object, nameof(PlayFlopAni));
        SetEventEnabled(false);
        Tween.Scale(Object, new Vector3(0.02f, 1.08f, 1), HalfFlip).Named(nameof(PlayFlopAni)).Then(() =>
        {
            UpdateStateView();
            UpdateCostIcon();
            Tween.Scale(Object, Vector3.One, HalfFlip).Named(nameof(PlayFlopAni)).Then(() =>
            {
                SetEventEnabled(true);
                callback?.Invoke();
            });
        });
    }

    public void PlayBlastAni() => UIMgr.instance.PlayFX(Object.Need<Widget>(), "ui/zhuanpan_bom", BlastSeconds);

    protected override void OnDisabled()
    {
        Tween.StopAll(Object);
        base.OnDisabled();
    }
}
