namespace Movra.Game;

/// <summary>Lets the player select the lord's gender: male, female or unspecified.</summary>
[RequiresChild("ManInfo")]
[RequiresChild("WomanInfo")]
public class UIGenderChange : LordScreen
{
    private static readonly (string Side, int Sex)[] s_genderPanels = [("ManInfo", 1), ("WomanInfo", 2)];

    private int curSex, lastSex;

    /// <param name="sex">The gender to start with; -1 for the lord's current one.</param>
    public static void Show(int sex) => Open("GenderChangeUI", "sex", sex == -1 ? Store.GetInt("lord.sex") : sex);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UpdateSex(curSex = lastSex = e.ps.GetInt("sex"));
    }

    public void UpdateSex(int sex)
    {
        foreach (var side in s_genderPanels)
        {
            SetActive(side.Side + "/Sure", sex == side.Sex);
            SetActive(side.Side + "/Light", sex == side.Sex);
        }
    }

    /// <summary>Selects a gender. A second tap on the same one selects "unspecified" (0).</summary>
    public void OnSelectSex(int clickSex) => UpdateSex(curSex = clickSex == curSex ? 0 : clickSex);

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var (side, sex) in s_genderPanels)
            OnTap(side, () => OnSelectSex(sex));
        OnTap("HelpBtn", static () => UITip.ShowTextTip(Text("gender_change_tips")));
        OnTap("ConfirmBtn", () =>
        {
            if (curSex == lastSex)
            {
                CloseUI();
                return;
            }
            City.SetSex(curSex, _ =>
            {
                ShowMessage("msg_changed_succes", withIcon: true);
                CloseUI();
            });
        });
    }
}
