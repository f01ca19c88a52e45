namespace Movra.Game;

/// <summary>Shows what a chest of the conquest contains and when it can be opened.</summary>
public class UIGetLevelReward : PlayerScreen
{
    private static CTOController ctoCtl => Player.GetCTOController();

    private string id => Args.GetString("id");

    public static void Show(string id) => UIMgr.instance.ShowUI("GetLevelRewardUI", JsonTree.Create("id", id));

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btnGet", () => ctoCtl.ReqGetReward(id));
    }

    protected override void Draw()
    {
        var row = ConfigManager.Row("city_reward", id);
        var (reward, score, lv) = (row.GetSubJsonTree("reward")!, row.GetInt("score"), row.GetInt("lv"));
        xWidget<XList>("list").Fill(reward.GetKeys(), (line, key) =>
        {
            var item = ConfigManager.Row("item", key);
            line.SetText("itemName", Text(item.GetString("name")));
            line.SetText("itemNum", reward.GetString(key));
            line.GetWidget<XZubViewBox>("VB").SetItem(item, true, true);
        });
        SetText("labDesc", NameValue("Rampart_10", "\n" + Text("level_reward_2", score, lv)));
        var (isTaken, isReady) = (ctoCtl.ReceivedReward(id), ctoCtl.CanOpenChest(id));
        SetActive("btnGet", isReady);
        SetActive("labInfo", !isReady);
        SetText("labInfo", isTaken ? $"[6CD14F]{Text("word_aReceive")}[-]" : $"[EF7865]{Text("conquest_not_yet")}[-]");
    }
}
