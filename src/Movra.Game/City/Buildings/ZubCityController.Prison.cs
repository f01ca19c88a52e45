namespace Movra.Game;

// Captured lords: the player's prisoners, and the player's own lord in another player's prison.
public partial class ZubCityController
{
    private const int Poisoned = 3;
    private const int PoisonSeconds = 8 * 3600;

    /// <summary>
    /// Returns the sprite for the bar and the text key for a prisoner's state. Both are empty for an unknown state.
    /// </summary>
    public static void UpdateJailState(int state, out string sprite, out string textKey) =>
        (sprite, textKey) = state switch
    {
        1 => ("image_cao_lv", "prison_state_1"),
        2 => ("image_cao_lan", "prison_state_2"),
        3 => ("image_cao_huang", "prison_state_3"),
        4 => ("image_cao_hong", "prison_state_4"),
        _ => ("", ""),
    };

    /// <summary>Requests the player's prisoners. The reply lists them in "jailList".</summary>
    public void PrisonView(UIEventCallback? cb) =>
        Request("WorldwarAction.prisonView", new JsonTree(), reply => cb?.Invoke(reply));

    /// <summary>Coroutine that requests the player's prisoners. Its result is a <see cref="ReqResult"/>.</summary>
    public IEnumerator PrisonViewAsync() => Server.RequestAsync("WorldwarAction.prisonView", new JsonTree());

    /// <summary>Demands a ransom for a prisoner.</summary>
    public void PrisonRansom(string uid, int amount, UIEventCallback? cb) =>
        Request("WorldwarAction.prisonRansom", JsonTree.Create("uid", uid, "num", amount), reply => cb?.Invoke(reply));

    /// <summary>Offers a ransom for the player's captured lord.</summary>
    public void PrisonReward(int amount, UIEventCallback? cb) =>
        Request("WorldwarAction.prisonReward", JsonTree.Create("num", amount), reply =>
        {
            AddRewardData(reply);
            cb?.Invoke(reply);
        });

    public void PrisonRelease(string uid, UIEventCallback? cb) =>
        RemovePrisoner("WorldwarAction.prisonRelease", JsonTree.Create("uid", uid), cb);

    /// <summary>Executes a prisoner.</summary>
    /// <param name="free">1 to use an item that skips the waiting time.</param>
    public void PrisonSkill(string uid, int free, UIEventCallback? cb) =>
        RemovePrisoner("WorldwarAction.prisonKill", JsonTree.Create("uid", uid, "free", free), cb);

    /// <summary>Poisons the player's captured lord: he dies after some hours and can then be revived.</summary>
    public void PrisonPoison(UIEventCallback? cb) => Request("WorldwarAction.prisonPoison", new JsonTree(), reply =>
    {
        SetLordJailData();
        cb?.Invoke(reply);
    });

    /// <param name="free">1 for the free revival after the waiting time.</param>
    public void LordRebirth(int free, UIEventCallback? cb) =>
        Request("WorldwarAction.lordRebirth", JsonTree.Create("free", free), reply =>
        {
            SetLordState();
            cb?.Invoke(reply);
        });

    /// <summary>Pays the ransom for the player's captured lord.</summary>
    public void GiveRansom(StdCallbackFunc? cb) => Request("WorldwarAction.prisonGiveRansom", new JsonTree(), _ =>
    {
        SetLordState();
        cb?.Invoke();
    });

    /// <summary>Called when the server reports how many lords are in the player's prison.</summary>
    public void JailCount(XEvent e) => Store.UpdatePropertySet(new JsonTree { ["jail_num"] = e.ps.GetInt("num") });

    /// <summary>Marks the player's lord as free.</summary>
    public void SetLordState() =>
        Store.UpdatePropertySet(new JsonTree { ["lord.lordState"] = 1, ["lord.jail"] = new JsonTree() });

    /// <summary>Marks the player's captured lord as poisoned.</summary>
    public void SetLordJailData()
    {
        if (Store.GetSubJsonTree("lord.jail") is null)
            return;
        Store.UpdatePropertySet(new JsonTree
        {
            ["lord.jail.status"] = Poisoned,
            ["lord.jail.sTime"] = Now,
            ["lord.jail.eTime"] = Now + PoisonSeconds,
        });
    }

    /// <summary>Stores the ransom that is offered for the player's captured lord.</summary>
    public void AddRewardData(JsonTree reply) =>
        Store.UpdatePropertySet(new JsonTree { ["lord.jail.reward"] = reply.GetInt("num") });

    private void RemovePrisoner(string action, JsonTree form, UIEventCallback? cb) => Request(action, form, reply =>
    {
        Store.SetInt("jail_num", Math.Max(0, Store.GetInt("jail_num") - 1));
        cb?.Invoke(reply);
    });
}
