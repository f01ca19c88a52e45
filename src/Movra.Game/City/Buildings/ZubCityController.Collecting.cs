namespace Movra.Game;

// Work that waits to be collected when it is done.
public partial class ZubCityController
{
    private (int Attack, int Defence, int Life)? soldierMaxValue;

    /// <summary>Takes trained soldiers out of their barracks.</summary>
    /// <param name="type">1 to pay for an end at once.</param>
    /// <param name="cb">Also hears "msg_code_412" as "error": they need more time.</param>
    public void TrainSoldierBuildingEnd(int type, string build_idu, UIEventCallback? cb) => Server.Request(
        "BuildingAction.finishTrain", JsonTree.Create("type", type, "build_idu", build_idu), (_, _, error, reply) =>
        {
            if (error == "ok")
            {
                GlobalManager.instance.guideMgr?.TriggerGuide("HarvestSoldires", reply.GetString("soldier_id"));
                AddSoldiers(reply, build_idu, "train");
                cb?.Invoke(reply);
                return;
            }
            UIMgr.instance.ShowMessage(error);
            if (error != "msg_code_412")
                return;
            Store.SetInt(BuildingMember(build_idu, "train.time"), reply.GetInt("info.end_time"));
            cb?.Invoke(JsonTree.Create("error", error));
        }, isHandleError: true);

    /// <summary>Takes promoted soldiers out of their barracks.</summary>
    /// <param name="type">1 to pay for an end at once.</param>
    public void FinishSoldierUp(string build_idu, int type, UIEventCallback? cb) =>
        Send("BuildingAction.finishSoldierUp", JsonTree.Create("build_idu", build_idu, "type", type), reply =>
        {
            AddSoldiers(reply, build_idu, "upgrade");
            cb?.Invoke(reply);
        });

    /// <summary>The best attack, defence and life of all soldiers.</summary>
    public (int Attack, int Defence, int Life) GetSoldierMaxValue()
    {
        if (soldierMaxValue is { } known)
            return known;
        var soldiers = (ConfigManager.GetConfig("soldier") ?? JsonTree.Empty).Values.OfType<JsonTree>()
            .Where(static row => row.GetInt("sort") == 3).Select(static row => row.GetSubJsonTree("property", JsonTree.Empty)).ToList();
        soldierMaxValue = (Most(static row => row.GetInt("atk_p") + row.GetInt("atk_m")), Most(static row => row.GetInt("def_p") + row.GetInt("def_m")),
            Most(static row => row.GetInt("hp_max")));
        return soldierMaxValue.Value;

        int Most(Func<JsonTree, int> value) => soldiers.Select(value).Append(0).Max();
    }

    /// <summary>The soldiers of a reply join the army, and the work that made them is over.</summary>
    private void AddSoldiers(JsonTree reply, string build_idu, string work)
    {
        var changes = new JsonTree { [BuildingMember(build_idu, work)] = null };
        CountSoldiers(changes, reply.GetString("soldier_id"), reply.GetInt("num"));
        Store.UpdatePropertySet(changes);
        SoldierkManager.CreateSoldierWalkAnim(build_idu);
    }
}
