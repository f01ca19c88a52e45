/*
 * Collects the ticked reasons and hands them to the callback from Show, which sends the report.
 */
namespace Movra.Game;

/// <summary>Asks the player why he reports a message.</summary>
[RequiresChild("checkbox_bg1", typeof(Toggle))]
[RequiresChild("checkbox_bg4", typeof(Toggle))]
public class UIChatReport : SocialScreen
{
    /// <summary>
    /// Each number is also the end of a checkbox's name, as in "checkbox_bg1".
    /// </summary>
    private static readonly int[] s_reasons = [1, 2, 3, 4];

    /// <param name="cb">Called with the numbers of the reasons as "type", separated by commas.</param>
    public static void Show(UIEventCallback cb) => Open("ChatReportUI", "cb", cb);

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("OK", () =>
        {
            // Ticking the first and third boxes gives "1,3". With none ticked, the screen stays
            // open and the callback isn't called.
            var selectedReasons = string.Join(',', s_reasons.Where(reason => GetCheckbox(reason).Value));
            if (selectedReasons == "")
            {
                ShowMessage("msg_report_raison");
                return;
            }
            CloseUI();
            Args.GetUIEventCallback("cb")?.Invoke(JsonTree.Create("type", selectedReasons));
        });
    }

    protected override void Draw()
    {
        // Clears the ticks so that none carry over from an earlier report.
        foreach (var reason in s_reasons)
            GetCheckbox(reason).Value = false;
    }

    private Toggle GetCheckbox(int reason) => xWidget<Toggle>($"checkbox_bg{reason}");
}
