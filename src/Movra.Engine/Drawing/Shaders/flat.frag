void main()
{
    target = picture();
}
