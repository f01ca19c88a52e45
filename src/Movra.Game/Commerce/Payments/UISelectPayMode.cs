/*
 * Binds two buttons to the first two entries of "payModes". A tap hands the entry's mode to
 * PayModeSelectBridge, which pays for the order it already holds, so "payReq" only feeds the pack
 * details here.
 */
namespace Movra.Game;

/// <summary>Lets the player choose between two pay channels.</summary>
[RequiresChild("pay_1", typeof(Button))]
[RequiresChild("pay_2", typeof(Button))]
public class UISelectPayMode : PayChoiceScreen
{
    protected override void Draw()
    {
        var modes = Args.GetSubJsonTreeList("payModes");
        for (var i = 0; i < 2; i++)
        {
            var button = xSubObject($"pay_{i + 1}");
            var mode = modes.ElementAtOrDefault(i);
            button.SetActive(mode is not null);
            button.SetText("Text", Markup.Escape(mode?.GetString("desc") ?? ""));
            button.GetComponent<Button>().SetListener(() =>
            {
                // The button of a missing entry is hidden, so a tap implies that mode isn't null.
                PayModeSelectBridge.instance.SelectPayAsync(mode!.GetString("mode"));
                CloseUI();
            });
        }
        ShowDetail(Args.GetSubJsonTree("payReq") ?? JsonTree.Empty);
    }
}
