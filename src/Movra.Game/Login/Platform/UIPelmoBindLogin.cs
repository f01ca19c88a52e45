namespace Movra.Game;

/// <summary>A guest comes back: goes on as the guest, or registers an account.</summary>
public class UIPelmoBindLogin : AccountForm
{
    protected override void OnStart()
    {
        base.OnStart();
        xButton("Login").SetListener(() =>
            JpxLoginMgr.instance.JpxRequestLogin(JpxAccount.username, JpxAccount.password, JpxAccount.Guest));
        xButton("Register").SetListener(() =>
        {
            if (IsFilled())
                JpxLoginMgr.instance.JpxRequestRegister(Username, Password, "jpx");
        });
    }
}
