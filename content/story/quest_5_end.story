# The stray stars are home. The dragon wakes to a festival held for him.
scene scenario_bg_dawn.png scenario_title_5.png bgm010_scenario_tension_normal.ogg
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
music bgm011_scenario_tension_comedy.ogg
sparkle 160 340
say right "……わしの。|そうか。下から見る星は、|こんなに きれいだったか。"
tell "それから この町では、|まつりが ひと晩 ふえたそうです。"
curtain
