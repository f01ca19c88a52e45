namespace Movra.Game;

// Captured lords: those in the player's prison, and the player's own in another's.
public partial class ZubCityController
{
    private const int Poisoned = 3;
    private const int PoisonSeconds = 8 * 3600;

    /// <summary>The bar and the text for the state of a prisoner; empty for an unknown one.</summary>
    public static void UpdateJailState(int state, out string sprite, out string key) => (sprite, key) = state switch
    {
        1 => ("image_cao_lv", "prison_state_1"),
        2 => ("image_cao_lan", "prison_state_2"),
        3 => ("image_cao_huang", "prison_state_3"),
        4 => ("image_cao_hong", "prison_state_4"),
        _ => ("", ""),
    };

    /// <summary>Asks for the player's prisoners: "jailList".</summary>
    public void PrisonView(UIEventCallback? cb) =>
        Request("WorldwarAction.prisonView", new JsonTree(), reply => cb?.Invoke(reply));

    /// <summary>A step routine that asks for the player's prisoners; its result is a <see cref="ReqResult"/>.</summary>
    public IEnumerator PrisonViewAsync() => Server.RequestAsync("WorldwarAction.prisonView", new JsonTree());

    /// <summary>Asks a ransom for a prisoner.</summary>
    public void PrisonRansom(string uid, int num, UIEventCallback? cb) =>
        Request("WorldwarAction.prisonRansom", JsonTree.Create("uid", uid, "num", num), reply => cb?.Invoke(reply));

    /// <summary>Offers a ransom for the player's own lord.</summary>
    public void PrisonReward(int num, UIEventCallback? cb) =>
        Request("WorldwarAction.prisonReward", JsonTree.Create("num", num), reply =>
        {
            AddRewardData(reply);
            cb?.Invoke(reply);
        });

    public void PrisonRelease(string uid, UIEventCallback? cb) =>
        RemovePrisoner("WorldwarAction.prisonRelease", JsonTree.Create("uid", uid), cb);

    /// <summary>Executes a prisoner.</summary>
    /// <param name="free">1 after an item has shortened the wait.</param>
    public void PrisonSkill(string uid, int free, UIEventCallback? cb) =>
        RemovePrisoner("WorldwarAction.prisonKill", JsonTree.Create("uid", uid, "free", free), cb);

    /// <summary>Gives the player's own lord poison, so that he can return.</summary>
    public void PrisonPoison(UIEventCallback? cb) => Request("WorldwarAction.prisonPoison", new JsonTree(), reply =>
    {
        SetLordJailData();
        cb?.Invoke(reply);
    });

    /// <param name="free">1 for the rebirth that costs nothing.</param>
    public void LordRebirth(int free, UIEventCallback? cb) =>
        Request("WorldwarAction.lordRebirth", JsonTree.Create("free", free), reply =>
        {
            SetLordState();
            cb?.Invoke(reply);
        });

    /// <summary>Pays the ransom for the player's own lord.</summary>
    public void GiveRansom(StdCallbackFunc? cb) => Request("WorldwarAction.prisonGiveRansom", new JsonTree(), _ =>
    {
        SetLordState();
        cb?.Invoke();
    });

    /// <summary>The server tells how many lords are in the player's prison.</summary>
    public void JailCount(XEvent e) => Store.UpdatePropertySet(new JsonTree { ["jail_num"] = e.ps.GetInt("num") });

    /// <summary>The player's own lord is free.</summary>
    public void SetLordState() =>
        Store.UpdatePropertySet(new JsonTree { ["lord.lordState"] = 1, ["lord.jail"] = new JsonTree() });

    /// <summary>The player's own lord has taken poison.</summary>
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

    public void AddRewardData(JsonTree data) =>
        Store.UpdatePropertySet(new JsonTree { ["lord.jail.reward"] = data.GetInt("num") });

    private void RemovePrisoner(string action, JsonTree form, UIEventCallback? cb) => Request(action, form, reply =>
    {
        Store.SetInt("jail_num", Math.Max(0, Store.GetInt("jail_num") - 1));
        cb?.Invoke(reply);
    });
}
