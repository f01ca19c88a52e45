namespace Movra.Game;

/// <summary>A stage of the league with the rewards of which one can be picked.</summary>
[FillsTemplate("UI/AllianceActivityReceiveRewardUI")]
public class UIAllianceActivitySelectRewardCell : XUIBehaviour
{
    public int lv { get; private set; }

    public string SelectedItemId { get; private set; } = "";

    /// <param name="cap">The last stage of the alliance's league.</param>
    public void Draw(int stage, JsonTree data, int cap, int score)
    {
        var list = xWidget<XList>("items");
        var rewards = data.GetSubJsonTree("reward", JsonTree.Empty);
        var isOpen = stage <= cap && score >= data.GetInt("integral");
        (lv, xLabel("lv").Text, xLabel("needs").Text) =
            (stage, $"{stage}", NumberFormat.Grouped(data.GetInt("integral")));
        list.ShowItems(rewards);
        foreach (var (box, id) in list.Zip(rewards.GetKeys()))
        {
            box.Object.Need("icon_lock").SetActive(stage > cap);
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
