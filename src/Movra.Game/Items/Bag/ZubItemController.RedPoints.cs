namespace Movra.Game;

// Red points that follow from what is in the bag.
public partial class ZubItemController
{
    private const string FreeCall = "lottery.free_one";

    private static JsonTree Calls => ConfigManager.GetConfig("f_hero_call") ?? JsonTree.Empty;

    public void CheckLordExpRedPoint()
    {
        if (IsUnlocked("PACK"))
            Mark("MORE.bagView.LORD_EXP", GetBagItemsByType((int)enItemType.LORD_EXP).Count > 0);
    }

    public void CheckHeroStoneRedPoint()
    {
        if (!IsUnlocked("PACK"))
            return;
        foreach (var id in (ReadOnlySpan<string>)["STONE1", "STONE2"])
            Mark("MORE.bagView.special." + id, GetItemCfg(id) is { } row && GetItemCount(id) >= row.GetInt("use_num"));
    }

    /// <summary>Rows 1 and 2 are one and ten calls of friends, 3 and 4 those of heroes.</summary>
    public void CheckPubLotterPoint()
    {
        var calls = Calls;
        if (calls.IsEmpty)
            return;
        if (IsUnlocked("FRIEND"))
        {
            var friends = GetItemCount(calls.GetString("2.cost_type"));
            Mark("publotter.friend.one", friends >= calls.GetInt("1.cost_num"));
            Mark("publotter.friend.ten", friends >= calls.GetInt("2.cost_num"));
        }
        var heroes = GetItemCount(calls.GetString("4.cost_type"));
        Mark("publotter.advance.one", heroes >= calls.GetInt("3.cost_num") || Store.GetInt(FreeCall) > 0);
        Mark("publotter.advance.ten", heroes >= calls.GetInt("4.cost_num"));
    }

    public void CheckChangeNameItem()
    {
        foreach (var id in (ReadOnlySpan<string>)["CN1", "CN2"])
            Mark("lord.change_name." + id, GetItemCount(id) > 0);
    }

    private void WatchRedPoints()
    {
        Watch(CheckPubLotterPoint, $"{BagPath}.{Calls.GetString("3.cost_type")}",
            $"{BagPath}.{Calls.GetString("1.cost_type")}", FreeCall);
        Watch(CheckHeroStoneRedPoint, BagPath + ".STONE1", BagPath + ".STONE2");
        Watch(CheckChangeNameItem, BagPath + ".CN1", BagPath + ".CN2");
        Watch(CheckLordExpRedPoint, BagPath);
        NextFrameOnce("bag_red_points", _ =>
        {
            CheckHeroStoneRedPoint();
            CheckPubLotterPoint();
            CheckChangeNameItem();
            CheckLordExpRedPoint();
        });
    }

    private void Watch(Action check, params ReadOnlySpan<string> paths)
    {
        CsCallbackFunc onChange = _ => check();
        foreach (var path in paths)
            Store.SetPropertyChangeEventListener(path, this, onChange);
    }

    private bool IsUnlocked(string feature) => Object.GetFeatureController().CheckFeatureIsUnlock(feature);

    private void Mark(string node, bool on) => Object.GetGuideController().SetHandleState(node, on);
}
