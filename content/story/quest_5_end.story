# The stray stars are home. The dragon wakes to a festival held for him, and sees what he has always given.
scene scenario_bg_dawn.png scenario_title_5.png bgm010_scenario_tension_normal.ogg
keep-place middle -82 110
tell "さいごの まいご星が 空へ帰るころ、|岬の むこうが 白みはじめました。"
enter left scenario_chara_guide.png "ハルヴォース"
enter-large right scenario_chara_dragon_asleep.png "ヤミ"
say left "よく やった、@username。|さて、ねぼすけが ひとり のこってるぜ。"
cross-fade right scenario_chara_dragon.png 18
say right "ふあ…… よく ねた。|ん？ この ちょうちんは なんだ。|まつりは おわったはずだぞ。"
leave left
enter left scenario_chara_fox.png "ヒバナ"
hop left
say left "ヤミの おまつりだよ！|いつも 上から 見てるだけだったでしょ。"
music opening_bgm.ogg
stars
say right "……わしの。|だが、あの星は|だれが ふらせているのだ？"
light-all 1
image middle scenario_chara_silver_dragon.png 45 0 24
say left "銀竜の ソラだよ。|交代で やるって いったでしょ！"
cross-fade right scenario_chara_dragon_touched.png 18
say right "……そうか。下から見る星は、|こんなに きれいだったか。"
block
leave left
leave right
image back scenario_bg_everybody.png 100 0 40
end-block
tell "それから この町では、|まつりが ひと晩 ふえたそうです。"
tell "星ふりの とうばん表も できました。|つぎの ばんは……|@username！"
curtain
