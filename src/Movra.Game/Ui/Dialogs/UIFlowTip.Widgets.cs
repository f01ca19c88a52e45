namespace Movra.Game;

public partial class UIFlowTip
{
    private const string StyleFolder = "cssRoot/";

    /// <summary>The widget of a notice; null for a kind that there isn't.</summary>
    public static SceneObject? CreateWidget(SceneObject parent, JsonTree msg)
    {
        var template = msg.GetString("template");
        var item = msg.GetSubJsonTree("item") ?? new JsonTree();
        switch (template)
        {
            case "flow_tip" or "flow_combat_tip" or "flow_soldier_add":
                var tip = Make(template);
                if (tip.FindWidget<Label>("tip") is { } label)
                {
                    label.Text = msg.GetString("tip");
                    if (template == "flow_tip" && msg.GetBool("needTipColor"))
                        label.Color = Color.White;
                }
                return tip;
            case "flow_resource_tip" or "flow_resource_tip_fast" or "flow_resource_tip_critical":
                var gain = Make(template);
                gain.GetWidget<Label>("value").Text = NumberFormat.Grouped(msg.GetString("count"));
                gain.FindWidget<Sprite>("icon").SetSpriteName(UIMgr.GetResourceIcon(msg.GetString("type")));
                if (gain.FindWidget<Label>("multi") is { } multi)
                    multi.Text = "X " + msg.GetString("multi");
                return gain;
            case "flow_power_tip":
                var power = Make(template);
                power.GetWidget<Label>("oldLabel").Text = msg.GetString("oldPower");
                power.GetWidget<Label>("newLabel").Text = msg.GetString("newPower");
                return power;
            case "flow_item":
                var id = item.GetString("itemId") is { Length: > 0 } itemId ? itemId : item.GetString("id");
                item.prototype ??= ConfigManager.GetConfig("item", id);
                return MakeItem(box => box.SetItem(id, item.GetInt("count"), true, true), Counted());
            case "flow_item_2":
                return MakeItem(box => box.SetItem(item, true, true), Counted());
            case "hero":
                return MakeItem(box => box.SetHero(item), Localization.Get(item.GetString("name2")));
            case "flow_widget":
                var path = msg.GetString("widget_res_path");
                return XStyleMgr.instance.AddWidget(
                    parent, path.StartsWith(StyleFolder, StringComparison.Ordinal) ? path[StyleFolder.Length..] : path);
            default:
                return null;
        }

        SceneObject Make(string name) =>
            XStyleMgr.instance.AddWidget(parent, name)
                ?? throw new InvalidOperationException("there is no widget " + name);

        string Counted() => $"{Localization.Get(item.GetString("name"))} X {item.GetInt("count", 1)}";

        SceneObject MakeItem(Action<XZubViewBox> fill, string name)
        {
            var widget = Make("flow_item");
            if (widget.GetComponentInChildren<XZubViewBox>() is { } box)
            {
                box.showTip = false;
                fill(box);
            }
            var label = widget.GetWidget<Label>("name");
            label.Text = name;
            label.Color = XColorTable.QualityToColor(item.GetInt("quality"));
            return widget;
        }
    }
}
