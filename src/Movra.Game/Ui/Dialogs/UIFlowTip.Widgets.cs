namespace Movra.Game;

public partial class UIFlowTip
{
    private const string WidgetFolder = "cssRoot/";

    /// <summary>Creates the widget of a notice. Returns null if the notice's template is unknown.</summary>
    public static SceneObject? CreateWidget(SceneObject parent, JsonTree msg)
    {
        var template = msg.GetString("template");
        var item = msg.GetSubJsonTree("item") ?? new JsonTree();
        switch (template)
        {
            case "flow_tip" or "flow_combat_tip" or "flow_soldier_add":
                var tip = CreateFromTemplate(template);
                if (tip.FindWidget<Label>("tip") is { } label)
                {
                    label.Text = msg.GetString("tip");
                    if (template == "flow_tip" && msg.GetBool("needTipColor"))
                        label.Color = Color.White;
                }
                return tip;
            case "flow_resource_tip" or "flow_resource_tip_fast" or "flow_resource_tip_critical":
                var resourceTip = CreateFromTemplate(template);
                resourceTip.GetWidget<Label>("value").Text = NumberFormat.Grouped(msg.GetString("count"));
                resourceTip.FindWidget<Sprite>("icon").SetSpriteName(UIMgr.GetResourceIcon(msg.GetString("type")));
                if (resourceTip.FindWidget<Label>("multi") is { } factorLabel)
                    factorLabel.Text = "X " + msg.GetString("multi");
                return resourceTip;
            case "flow_power_tip":
                var powerTip = CreateFromTemplate(template);
                powerTip.GetWidget<Label>("oldLabel").Text = msg.GetString("oldPower");
                powerTip.GetWidget<Label>("newLabel").Text = msg.GetString("newPower");
                return powerTip;
            case "flow_item":
                var id = item.GetString("itemId") is { Length: > 0 } itemId ? itemId : item.GetString("id");
                item.prototype ??= ConfigManager.GetConfig("item", id);
                return CreateItemWidget(box => box.SetItem(id, item.GetInt("count"), true, true), FormatNameAndCount());
            case "flow_item_2":
                return CreateItemWidget(box => box.SetItem(item, true, true), FormatNameAndCount());
            case "hero":
                return CreateItemWidget(box => box.SetHero(item), Localization.Get(item.GetString("name2")));
            case "flow_widget":
                var path = msg.GetString("widget_res_path");
                return XStyleMgr.instance.AddWidget(
                    parent, path.StartsWith(WidgetFolder, StringComparison.Ordinal)
                    ? path[WidgetFolder.Length..] : path);
            default:
                return null;
        }

        SceneObject CreateFromTemplate(string name) =>
            XStyleMgr.instance.AddWidget(parent, name)
                ?? throw new InvalidOperationException("there is no widget " + name);

        string FormatNameAndCount() => $"{Localization.Get(item.GetString("name"))} X {item.GetInt("count", 1)}";

        SceneObject CreateItemWidget(Action<XZubViewBox> fill, string name)
        {
            var widget = CreateFromTemplate("flow_item");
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
