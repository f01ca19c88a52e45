namespace Movra.Game;

/// <summary>Lists the chests that the player can earn by winning conquest levels.</summary>
public class UILevelReward : PlayerScreen
{
    public static void Show() => UIMgr.instance.ShowUI("LevelRewardUI");

    [Callable]
    public void UpdateInfo()
    {
        var conquest = Player.GetCTOController();
        var chests = ConfigManager.Table("city_reward").SubTrees().ToList();
        SetText("labCurLevel", Text("jetzt_level") + conquest.PassLevel);
        xWidget<ProgressBar>(
            "progressLevel").Value = (float)conquest.PassLevel / chests.Max(static chest => chest.Row.GetInt("score"));
        xWidget<XList>("boxes").Fill(chests, (box, chest) =>
        {
            var (id, row) = chest;
            var suffix = conquest.ReceivedReward(id) ? "_kai" : conquest.CanOpenChest(id) ? "" : "_hui";
            box.SetSprite("box", "btn_tiaozhanjianglibaoxiang" + suffix);
            box.SetText("Label", $"{Text("word_ChapterDetail")}\n{row.GetInt("score")}");
            box.GetComponent<Button>().SetListener(() => UIGetLevelReward.Show(id));
        });
    }

    protected override void Draw() => UpdateInfo();
}
