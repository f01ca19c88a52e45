namespace Movra.Game;

/// <summary>One stage of the league with its rewards, of which the player can select one.</summary>
[UsesTemplate("UI/AllianceActivityReceiveRewardUI")]
public class UIAllianceActivitySelectRewardCell : XUIBehaviour
{
    public int lv { get; private set; }

    public string SelectedItemId { get; private set; } = "";

    /// <param name="maxStage">The highest stage that the alliance can reach at its league level.</param>
    public void Draw(int stage, JsonTree data, int maxStage, int score)
    {
        var list = xWidget<XList>("items");
        var rewards = data.GetSubJsonTree("reward", JsonTree.Empty);
        var isOpen = stage <= maxStage && score >= data.GetInt("integral");
        (lv, xLabel("lv").Text, xLabel("needs").Text) =
            (stage, $"{stage}", NumberFormat.Grouped(data.GetInt("integral")));
        list.ShowItems(rewards);
        foreach (var (box, id) in list.Zip(rewards.GetKeys()))
        {
            box.Object.Need("icon_lock").SetActive(stage > maxStage);
            box.SetGrey(!isOpen);
            box.Object.SetListener(() => Pick(isOpen ? id : ""));
        }
        Pick("");

        void Pick(string picked)
        {
            SelectedItemId = picked;
            foreach (var (box, id) in list.Zip(rewards.GetKeys()))
                box.Object.Need("picked").SetActive(id == picked);
        }
    }
}
